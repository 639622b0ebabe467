// Writes what the user has edited online into the device, parameter by parameter.
#pragma once

#include <cstdint>
#include <vector>

class CChangeRecorder;
class CCoreContext;

/// Runs on the worker, with the online data set current.
class CWritePass {
public:
    CWritePass(const CCoreContext& context, CChangeRecorder& changes)
        : m_context(context)
        , m_changes(changes) {}

    /// Applies the edits, writes them, reads again what depends on them and logs the changes. A write that
    /// fails does not stop the others. False when anything failed: the online set may then show what the
    /// device does not hold, and is no longer consistent. Never throws.
    ///
    /// It sends WritePassStarted. The caller sends WritePassEnded, which is also due when no pass has run.
    bool Run();

private:
    bool WriteEdits();
    /// Applies the edits and gives those that go to the device, in the order of writing.
    std::vector<int32_t> TakeEdits() const;
    void DiscardIfHidden(int32_t id) const;
    bool HasWriteCommand(int32_t id) const;
    bool IsForDevice(int32_t id) const;
    void Write(int32_t id) const;
    void RefreshFactor(int32_t factorId, int32_t offsetId) const;
    void WriteInFactoryMode(int32_t id) const;
    /// `hidden` are the parameters that were hidden before the edits.
    bool ReadConsequences(const std::vector<int32_t>& written, const std::vector<int32_t>& hidden) const;

    const CCoreContext& m_context;
    CChangeRecorder& m_changes;
};
