/*
 * Turns the exception being handled into one line of text and sends it to the redirected log or,
 * without one, to the standard error stream.
 */
#include "platform/windows/Guard.h"

#include "platform/com/ComError.h"

#include <QString>

#include <cstdio>
#include <cstdlib>
#include <cxxabi.h>
#include <memory>

namespace Toolkit {
namespace {

std::function<void(const std::string&)> redirectedLog;

// Needs an exception in flight. The demangled name is allocated with malloc, hence std::free; if
// demangling fails, the mangled name serves.
std::string TypeInFlight() {
    const char* const mangled = abi::__cxa_current_exception_type()->name();
    const std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(mangled, nullptr, nullptr, nullptr), &std::free);
    return name ? name.get() : mangled;
}

std::string DescribeInFlight() {
    try {
        // Rethrowing lets the handlers below sort by type; outside a catch block it would end the
        // program.
        throw;
    } catch (const std::exception& error) {
        return error.what();
    } catch (const _com_error& error) {
        // The cast keeps a negative code readable: -2147467259 becomes 0x80004005.
        return "COM error 0x" + QString::number(static_cast<DWORD>(error.Error()), 16).toStdString();
    } catch (...) {
        return TypeInFlight();
    }
}

} // namespace

void LogStoppedException() noexcept {
    const std::string description = DescribeInFlight();
    if (redirectedLog)
        redirectedLog(description);
    else
        std::fprintf(stderr, "An exception left a window's handler: %s\n", description.c_str());
}

void RedirectExceptionLog(std::function<void(const std::string&)> log) { redirectedLog = std::move(log); }

} // namespace Toolkit
