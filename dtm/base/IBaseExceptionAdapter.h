// How code outside the DTM throws errors that the DTM understands.
#pragma once

#include <cstdint>
#include <string>

/// Exported by the DTM's library; the DTM derives nothing from it and only catches it. The catcher treats it
/// as a CBaseException of the same code.
class __attribute__((visibility("default"))) IBaseExceptionAdapter {
public:
    IBaseExceptionAdapter();
    IBaseExceptionAdapter(const IBaseExceptionAdapter&);
    virtual ~IBaseExceptionAdapter();
    IBaseExceptionAdapter& operator=(const IBaseExceptionAdapter&);

    virtual uint16_t GetErrorCode() const = 0;
    virtual std::u16string GetSource() const = 0;
    virtual std::u16string GetDescription() const = 0;
};
