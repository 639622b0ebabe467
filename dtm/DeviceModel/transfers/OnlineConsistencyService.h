// Reads the online data set from the device in one run and remembers whether it is up to date.
#pragma once

#include "dtm/DeviceModel/transfers/IOnlineConsistencyService.h"

#include <atomic>
#include <cstdint>
#include <vector>

class IDTMNotification;
class ICommunication;
class IUIManager;
class IVirtualMemory;

/// A run belongs to the command worker; everything else may be called from any thread.
class COnlineConsistencyService final : public IOnlineConsistencyService {
public:
    COnlineConsistencyService(ICommunication& communication, IVirtualMemory& onlineDataSet,
                              IDTMNotification& notification, IUIManager& uiManager)
        : m_communication(communication)
        , m_dataSet(onlineDataSet)
        , m_notification(notification)
        , m_uiManager(uiManager) {}

    bool CreateConsistentOnlineDataSet() override;
    bool IsConsistent() const override { return m_consistent; }
    void Invalidate() override { m_consistent = false; }
    void AnnounceRun() override;
    void Cancel() override;
    bool GetReadAllParameters() const override { return m_readAll; }
    void SetReadAllParameters(bool readAll) override { m_readAll = readAll; }
    void SetConsistent() override { m_consistent = true; }

private:
    void ReadDataSet();
    void ClearOptimizer();
    std::vector<int32_t> OneForEachCommand(std::vector<int32_t> ids);
    void ReadParameters(const std::vector<int32_t>& ids);
    void StopIfCanceled() const;
    void ReportProgress(int32_t percent);

    ICommunication& m_communication;
    IVirtualMemory& m_dataSet;
    IDTMNotification& m_notification;
    IUIManager& m_uiManager;
    std::atomic<bool> m_consistent = false;
    std::atomic<bool> m_announced = false;
    std::atomic<bool> m_cancelRequested = false;
    std::atomic<bool> m_readAll = false;
};
