// Another DTM of the frame's project: a parameter document and nothing else.
#pragma once

#include "platform/com/Object.h"
#include "platform/fdt/IDtmParameter.h"

#include <string>

struct ChildDtm final : ComObject<IDtmParameter> {
    enum class Writes { Taken, Refused, Ignored };

    /// A HART device at address 3.
    explicit ChildDtm(const std::u16string& tag, const std::u16string& communicationType = u"required")
        : document(
              u"<FDT xmlns='x-schema:DTMParameterSchema.xml' xmlns:fdt='x-schema:FDTDataTypesSchema.xml'>"
              u"<fdt:DtmDeviceType><fdt:VersionInformation name='Valve'/><fdt:BusCategories>"
              u"<fdt:BusCategory busCategory='036d1498-387b-11d4-86e1-00e0987270b9'>"
              u"<fdt:CommunicationTypeEntry communicationType='" +
              communicationType +
              u"'/></fdt:BusCategory></fdt:BusCategories></fdt:DtmDeviceType><DtmDevice fdt:tag='" + tag +
              u"'><BusInformation><SlaveAddress slaveAddress='3'/></BusInformation></DtmDevice></FDT>") {}

    HRESULT GetParameters(BSTR, BSTR* text) override { return *text = SysAllocString(document), S_OK; }
    HRESULT SetParameters(BSTR, BSTR text, VARIANT_BOOL* result) override {
        if (writes == Writes::Taken)
            document = TextOf(text);
        *result = writes == Writes::Refused ? VARIANT_FALSE : VARIANT_TRUE;
        return S_OK;
    }

    std::u16string document;
    Writes writes = Writes::Taken;
};
