// An empty data set that a test fills, and the user interface that listens to it.
#pragma once

#include "dtm/DeviceModel/datasets/BinaryBuffer.h"
#include "dtm/DeviceModel/datasets/VirtualMemory.h"
#include "dtm/DeviceModel/parameters/ParameterFactory.h"
#include "tests/support/RecordingCommonServices.h"
#include "tests/support/RecordingUIManager.h"

#include <gtest/gtest.h>

// Wires a data set to a recording user interface before each test body runs, with "Online" as the
// notification target. Tests can compare the main and the edit buffer as hexadecimal text.
class DataSetFixture : public testing::Test {
protected:
    DataSetFixture() {
        dataSet.SetNotificationSink(&userInterface);
        dataSet.AddNotificationTarget(u"Online");
    }

    std::u16string MainBytes() const { return dataSet.GetBuffer(IVirtualMemory::Buffer::Main).ToHexString(); }
    std::u16string EditBytes() const { return dataSet.GetBuffer(IVirtualMemory::Buffer::Edit).ToHexString(); }

    // The order matters: dataSet is built from services and factory from both, and userInterface
    // has to outlive the data set that notifies it.
    RecordingCommonServices services;
    RecordingUIManager userInterface;
    CVirtualMemory dataSet{services, u"OnlineParameters", DataSetKind::Online};
    CParameterFactory factory{dataSet, &services};
};
