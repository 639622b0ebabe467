// The simulated plant: what a technician has at hand when standing at the transmitter.
#pragma once

#include "frame/host/HartChannel.h"
#include "frame/simulation/Plant.h"
#include "platform/threads/Window.h"

#include <QWidget>

class QCheckBox;
class QComboBox;
class QDoubleSpinBox;
class QLabel;

/// A pressure source, a meter in the loop, the speed of the line and the transmitter's condition. Plant and
/// channel are used for as long as it handles input and timers.
class PlantPanel final : public QWidget, private CWindowImpl {
public:
    PlantPanel(Simulation::Plant& plant, Host::HartChannel& channel);

private:
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) override;

    QComboBox* NewConditionList(Host::HartChannel& channel);
    void ShowPressure();
    void ApplyPressure();
    void ShowMeter();

    Simulation::Plant& m_plant;
    /// In Pa.
    double m_pressure = Simulation::Process{}.mean;
    QDoubleSpinBox* const m_pressureField;
    QComboBox* const m_unit;
    QCheckBox* const m_fluctuates;
    QLabel* const m_meter;
};
