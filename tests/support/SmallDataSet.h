// A data set with a few real parameters, in a container where it is the current one.
#pragma once

#include "dtm/DeviceModel/datasets/Parameters.h"
#include "dtm/DeviceModel/datasets/PrimitiveParameter.h"
#include "dtm/DeviceModel/datasets/UpdaterBase.h"
#include "dtm/DeviceModel/datasets/ValueWrapper.h"
#include "dtm/DeviceModel/datasets/VirtualMemory.h"
#include "dtm/DeviceModel/parameters/HARTIndexArray.h"
#include "dtm/DeviceModel/parameters/ParameterFactory.h"
#include "dtm/DeviceModel/parameters/StringParameter.h"

#include <string>

struct SmallDataSet {
    enum Id : int32_t {
        Status = 0,
        Count = 1,
        Gain = 2,
        LowBits = 3,
        HighBits = 4,
        Unit = 5,
        Day = 6,
        Text = 7,
        Selector = 8,
        First = 9,
        Second = 10,
        Variables = 11,
    };

    explicit SmallDataSet(ICommonServices& commonServices)
        : memory(commonServices, u"OnlineParameters", DataSetKind::Online) {
        CParameterFactory factory(memory);
        factory.CreateEnumParameter(Status, u"status", ValueType::Enum8);
        factory.CreateNumericParameter(Count, u"count", ValueType::UInt16);
        factory.CreateNumericParameter(Gain, u"gain", ValueType::Float);
        factory.CreateNumericParameter(LowBits, u"low_bits", ValueType::UInt8);
        factory.CreateNumericParameter(HighBits, u"high_bits", ValueType::UInt8);
        factory.CreateEnumParameter(Unit, u"unit", ValueType::Enum16);
        factory.CreateDateParameter(Day, u"day");
        factory.CreateStringParameter(Text, u"text", ValueType::Ascii, 2);
        factory.CreateIndexParameter(Selector, u"selector", 1);
        factory.CreateNumericParameter(First, u"first", ValueType::UInt16);
        factory.CreateNumericParameter(Second, u"second", ValueType::UInt8);

        static constexpr CArrayElement elements[] = {{.index = 0, .parameterId = First},
                                                     {.index = 1, .parameterId = Second}};
        factory.CreateHARTIndexArray(Variables, u"variables")->SetElements(elements);

        memory.AddNotificationTarget(u"Online");
        container.AddDataSet(memory, OnlineDataSet);
        container.SelectDataSet(OnlineDataSet);
    }

    CPrimitiveParameter& operator[](int32_t id) { return memory.GetPrimitiveParameter(id); }
    CValueWrapper& Value(int32_t id) { return (*this)[id].GetValueWrapper(); }

    CVirtualMemory memory;
    CParameters container;
};

/// Sets Second to 99 whenever it runs, like an updater that substitutes a value.
struct ResetsSecond : CUpdaterBase {
    using CUpdaterBase::CUpdaterBase;
    void AfterValueChanged() override {
        DataSet().GetPrimitiveParameter(SmallDataSet::Second).GetValueWrapper().SetUInt8(99);
    }
    void AfterRawValueStored() override {}
};
