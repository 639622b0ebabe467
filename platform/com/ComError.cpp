/*
 * Turns failing result codes into exceptions. CheckError combines the code with the error
 * information of the thread, if it belongs to the same failure, and ErrorMessage supplies a fixed
 * text for a code.
 */
#include "platform/com/ComError.h"

#include "platform/com/ErrorInfo.h"
#include "platform/com/Stream.h"

#include <utility>

_com_error::_com_error(HRESULT error, std::u16string description, std::u16string source)
    : m_error(error)
    , m_description(std::move(description))
    , m_source(std::move(source)) {}

std::u16string _com_error::ErrorMessage() const {
    // A code without a case, such as CO_E_CLASSSTRING, gets the default text; Error() still tells
    // it apart.
    switch (m_error) {
    case E_NOTIMPL:
        return u"Not implemented";
    case E_NOINTERFACE:
        return u"No such interface supported";
    case E_POINTER:
        return u"Invalid pointer";
    case E_OUTOFMEMORY:
        return u"Not enough memory";
    case E_INVALIDARG:
        return u"The parameter is incorrect";
    case DISP_E_TYPEMISMATCH:
        return u"Type mismatch";
    case DISP_E_OVERFLOW:
        return u"Out of present range";
    case DISP_E_BADVARTYPE:
        return u"Bad variable type";
    case SELFREG_E_CLASS:
        return u"The class cannot be registered.";
    case REGDB_E_CLASSNOTREG:
        return u"Class not registered";
    case STG_E_WRITEFAULT:
        return u"A disk error occurred during a write operation";
    case STG_E_READFAULT:
        return u"A disk error occurred during a read operation";
    case RPC_E_DISCONNECTED:
        return u"The object has disconnected from its clients";
    case RPC_E_SERVERFAULT:
        return u"The server threw an exception";
    default:
        return u"Unspecified error";
    }
}

void CheckError(HRESULT result) {
    // S_FALSE passes too. Success leaves the thread's error information in place.
    if (SUCCEEDED(result))
        return;
    // Reading clears the information even if it does not match: with E_INVALIDARG recorded and
    // E_POINTER returned, the exception has no description and the record is gone.
    const auto info = GetErrorInfo();
    throw info && info->result == result ? _com_error(result, info->description, info->source)
                                         : _com_error(result);
}
