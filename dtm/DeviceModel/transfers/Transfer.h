// What uploads and downloads have in common.
#pragma once

#include "dtm/DeviceModel/transfers/UpDownLoadEnvironment.h"

#include <atomic>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

/// The base of the transfer services. It checks the device's identity, makes the offline data set current
/// during the transfer, reports progress, handles aborts and writes the audit trail. A transfer that fails or
/// is aborted leaves the data set as it was, unapplied edits included. It runs on the command worker; only an
/// abort may come from another thread.
class CTransfer {
public:
    enum class Outcome { Finished, Aborted, Failed, WrongDevice };

    /// The text key of the progress display, and the texts for the audit trail.
    struct Texts {
        std::u16string_view progress;
        std::u16string_view started;
        std::u16string_view finished;
        std::u16string_view aborted;
        std::u16string_view failed;
    };

protected:
    CTransfer(const CUpDownLoadEnvironment& environment, const Texts& texts);
    ~CTransfer() = default;

    /// `transfer` does the exchanges and throws on failure. `finish` runs afterwards, once the previous data
    /// set is current again, for every outcome but WrongDevice.
    Outcome Run(const std::function<void()>& transfer, const std::function<void(Outcome)>& finish);

    enum class Step { Done, Skipped };

    /// Calls `exchange` for each parameter until an abort or a failure, which is logged and thrown. Progress
    /// counts towards `total` and is not reported for a skipped parameter.
    void ForEachParameter(size_t total, const std::function<Step(int32_t)>& exchange);
    void LogFailure(int32_t id) const;
    /// Shows the message to the user and throws it, which ends the transfer.
    [[noreturn]] void Fail(const std::u16string& message) const;
    virtual std::u16string DescribeFailure(int32_t id) const = 0;
    /// The caption of a failure in the log.
    virtual std::u16string_view FailureCaption() const { return {}; }

    void ReportProgress(int32_t percent);
    void ReportProgress(size_t position, size_t total);
    bool AbortRequested() const { return m_abort; }
    void RequestAbort() { m_abort = true; }
    /// Call it when a new transfer is announced: an abort that came too late for the previous one must not
    /// stop it.
    void ForgetLateAbort();

    const CUpDownLoadEnvironment& Environment() const { return m_environment; }
    /// In the order of the transfer. A subclass may reorder them before the exchanges.
    std::vector<int32_t>& ParameterIds() { return m_parameterIds; }
    const std::vector<int32_t>& ParameterIds() const { return m_parameterIds; }
    void AddParameterId(int32_t id) { m_parameterIds.push_back(id); }

private:
    Outcome Exchange(const std::function<void()>& transfer, const std::function<void(Outcome)>& finish);
    void LogAuditEvent(std::u16string_view text);

    const CUpDownLoadEnvironment m_environment;
    const Texts& m_texts;
    std::vector<int32_t> m_parameterIds;
    std::atomic<bool> m_running = false;
    std::atomic<bool> m_abort = false;
};
