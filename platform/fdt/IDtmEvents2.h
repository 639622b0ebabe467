// How a DTM tells a frame of FDT 1.2.1 that it goes online or offline.
#pragma once

#include "platform/com/Dispatch.h"

struct IDtmEvents2 : IDispatch {
    static constexpr GUID iid = MakeGuid("494FFD2B-6E58-4E42-80DB-85EBDF6E2CF5");

    virtual HRESULT OnDtmStateTransition(BSTR systemTag, BSTR transition) = 0;

protected:
    ~IDtmEvents2() = default;
};
