// Both data sets of a transmitter as the start-up leaves them; the online one is current.
#pragma once

#include "dtm/DeviceModel/datasets/Parameters.h"
#include "dtm/DeviceModel/datasets/VirtualMemory.h"
#include "dtm/DeviceModel/parameters/StandardHartParameterInitializer.h"
#include "dtm/DtmSpecific/ParameterAccess.h"
#include "dtm/DtmSpecific/ParameterInitializer.h"
#include "tests/support/RecordingCommonServices.h"

struct TransmitterDataSets {
    TransmitterDataSets() {
        Fill(online, &commonServices);
        Fill(offline, nullptr);
        container.AddDataSet(online, OnlineDataSet);
        container.AddDataSet(offline, OfflineDataSet);
        container.SelectDataSet(OnlineDataSet);
    }

    RecordingCommonServices commonServices;
    CVirtualMemory online{commonServices, u"OnlineParameters", DataSetKind::Online};
    CVirtualMemory offline{commonServices, u"OfflineParameters", DataSetKind::Offline};
    CParameters container;

private:
    static void Fill(CVirtualMemory& dataSet, ICommonServices* services) {
        CStandardHartParameterInitializer(dataSet, services).Initialize();
        CParameterInitializer(dataSet, services).Initialize();
    }
};
