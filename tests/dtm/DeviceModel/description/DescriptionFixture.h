// A small device with a parameter of each kind and three methods, behind a menu builder. No language is
// loaded, so a translated key reads "##key".
#pragma once

#include "dtm/DeviceModel/datasets/Parameters.h"
#include "dtm/DeviceModel/datasets/VirtualMemory.h"
#include "dtm/DeviceModel/description/menus/MenuBuilder.h"
#include "dtm/DeviceModel/methods/HARTMethodEnvironment.h"
#include "dtm/DeviceModel/methods/Operations.h"
#include "dtm/DeviceModel/parameters/BitEnumParameter.h"
#include "dtm/DeviceModel/parameters/DateParameter.h"
#include "dtm/DeviceModel/parameters/EnumParameter.h"
#include "dtm/DeviceModel/parameters/HARTIndexArray.h"
#include "dtm/DeviceModel/parameters/NumericParameter.h"
#include "dtm/DeviceModel/parameters/ParameterFactory.h"
#include "dtm/DeviceModel/parameters/StringParameter.h"
#include "dtm/DeviceModel/records/AuditService.h"
#include "dtm/base/XMLLoader.h"
#include "platform/files/Files.h"
#include "tests/support/RecordingCommonServices.h"
#include "tests/support/RecordingDTMBase.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/support/XmlTesting.h"

#include <gmock/gmock.h>

#include <future>

/// The values that the pattern selects in the document, joined by blanks.
inline std::string Values(std::u16string_view xml, std::u16string_view pattern) {
    std::string values;
    // Empty for the first value and a blank from then on. A node with empty text still gets its
    // separator, so it shows as two blanks in a row or as a blank at the end.
    std::string_view separator;
    for (const IXMLDOMNode& node : Loaded(xml).selectNodes(pattern))
        values.append(std::exchange(separator, " ")).append(ToUtf8(node.text()));
    return values;
}

/// The text as our writer gives it, so that two texts can be compared whatever their quotes.
inline std::string Written(std::u16string_view xml) { return ToUtf8(Loaded(xml).xml()); }

/// Has the process validate against the FDT schemas for a scope.
class ScopedSchemas {
public:
    ScopedSchemas() { GetXMLLoader().AddSchemas(u".\\platform\\fdt\\schemas"); }
    ~ScopedSchemas() { GetXMLLoader().SetSchemaCache(m_before); }

private:
    // Initialised before the constructor body runs, so it holds the cache from before AddSchemas.
    // Nested scopes have to end in reverse order, as locals and members do, or an older cache
    // would replace a newer one.
    CXMLLoader::SchemaCache m_before = GetXMLLoader().GetSchemaCache();
};

class DescriptionFixture : public testing::Test {
protected:
    // The ids run from 1 to 9 without a gap, because Fill walks from Unit to Group to set the
    // labels. Tests also write them as literal tags, such as '3' for Count. No parameter is
    // created for Missing.
    enum Id : int32_t { Unit = 1, Limit, Count, Alarms, Tag, Note, Day, Limits, Group, Missing = 99 };

    // Both data sets get the same parameters, so a test can change one and see that the other is
    // left alone. The methods cover three cases: 500 can be run, 501 is stored but not available,
    // and 502 has a name but no method behind it.
    DescriptionFixture() {
        Fill(offline, OfflineDataSet);
        Fill(online, OnlineDataSet);
        audit.Start();
        AddMethod(500, u"zero_trim", u"zero_help", true);
        AddMethod(501, u"self_test", u"", false);
        services.GetLookupService().RegisterName(502, u"not_stored");
    }

    template <class Parameter = CPrimitiveParameter>
    Parameter& Offline(int32_t id) {
        // A cast to a reference throws std::bad_cast if the parameter is of another class, which
        // fails the test at once.
        return dynamic_cast<Parameter&>(offline.GetPrimitiveParameter(id));
    }
    CPrimitiveParameter& Online(int32_t id) { return online.GetPrimitiveParameter(id); }

    // A negative number moves the stamp forward instead.
    static void MakeOlder(CParameterBase& parameter, int64_t seconds) {
        parameter.SetTimeStamp(parameter.GetTimeStamp() - seconds);
    }
    // Each call writes to the same path, so a second layout replaces the first.
    std::u16string WriteFile(std::string_view content) const {
        const std::u16string path = folder.File(u"Layout.xml");
        EXPECT_TRUE(ReplaceFileContent(path, content));
        return path;
    }
    /// Never returns while the calling thread holds the data sets' lock.
    void UseDataSetsFromAnotherThread() {
        // The launch policy matters: a deferred task would run inside wait() on the calling thread
        // and could not show that the lock is held.
        std::async(std::launch::async, [this] {
            return parameters.IsDataSetModified(OfflineDataSet);
        }).wait();
    }

    TemporaryFolder folder;
    // The order of these members matters. Later ones are constructed from earlier ones, from the
    // data sets through the method environment and the operations to the menu builder, and they
    // are destroyed in reverse.
    RecordingCommonServices services;
    RecordingDTMBase base;
    CVirtualMemory offline{services, u"OfflineParameters", DataSetKind::Offline};
    CVirtualMemory online{services, u"OnlineParameters", DataSetKind::Online};
    /// Has no current data set: every request must name its own.
    CParameters parameters;
    CAuditService audit{services, base};
    CBaseLibraryInterfaces library = base.Interfaces(nullptr);
    CHARTMethodEnvironment methodEnvironment{library, parameters, nullptr, services, nullptr};
    COperations operations{methodEnvironment};
    CUIServiceEnvironment environment{parameters, services, audit, base, &operations};
    CMenuBuilder menuBuilder{environment};
    // Both references name the same object, so what a test adds through menus is what service
    // describes.
    IUIService& service = menuBuilder;
    IMenuBuilder& menus = menuBuilder;

private:
    struct Method final : IMethod {
        Method(std::u16string_view labelKey, std::u16string_view helpKey, bool offered)
            : label(labelKey)
            , help(helpKey)
            , available(offered) {}
        void Run(std::u16string&, std::u16string_view, std::u16string_view, int32_t) override {}
        void Cancel() override {}
        void Respond(std::u16string_view) override {}
        std::u16string_view GetLabel() const override { return label; }
        std::u16string_view GetHelp() const override { return help; }
        bool IsAvailable() const override { return available; }

        // Views, not copies: the texts have to outlive the method. The constructor above passes
        // literals.
        std::u16string_view label;
        std::u16string_view help;
        bool available;
    };

    // Name and method share the id, which is how a button that is given a name finds its method.
    void AddMethod(int32_t id, std::u16string_view name, std::u16string_view help, bool available) {
        services.GetLookupService().RegisterName(id, name);
        methodEnvironment.methodStore->AddMethod(id, std::make_unique<Method>(name, help, available));
    }

    void Fill(CVirtualMemory& dataSet, DataSetId dataSetId) {
        static constexpr CPossibleEnumValue units[] = {{6, u"psi"}, {7, u"bar"}};
        // The third field is the help key and the fourth the status, which descriptions show as ok
        // for the default, warning for 1 and error for 2.
        static constexpr CPossibleEnumValue alarms[] = {
            {1, u"cold", u"cold_help"}, {4, u"hot", {}, 1}, {256, u"broken", {}, 2}};
        // Element 0 leads to Limit and element 1 to Count. Other indexes have no element, which
        // the menu tests use.
        static constexpr CArrayElement limits[] = {{.index = 0, .parameterId = Limit},
                                                   {.index = 1, .parameterId = Count}};
        CParameterFactory factory(dataSet);
        CEnumParameter& unit = *factory.CreateEnumParameter(Unit, u"unit", ValueType::Enum8);
        unit.SetPossibleValues(units);
        unit.GetValueWrapper().SetUInt8(7);
        CNumericParameter& limit =
            *factory.CreateNumericParameterWithRange(Limit, u"limit", ValueType::Float, -1, 20, 1, 2.5);
        limit.SetDisplayFormat(u"%.1f");
        limit.SetUnitParameter(&unit);
        limit.SetHelp(u"limit_help");
        factory.CreateNumericParameter(Count, u"count", ValueType::UInt8);
        CBitEnumParameter& bits = *factory.CreateBitEnumParameter(Alarms, u"alarms", ValueType::BitEnum16);
        bits.SetPossibleValues(alarms);
        // 260 is 256 + 4, so "broken" and "hot" are set and "cold" is not. In hexadecimal this is
        // 0x0104, as the documentation prints it.
        bits.GetValueWrapper().SetUInt16(260);
        factory.CreateStringParameter(Tag, u"tag", ValueType::PackedAscii, 8);
        factory.CreateStringParameter(Note, u"note", ValueType::Ascii, 6);
        factory.CreateDateParameter(Day, u"day");
        factory.CreateHARTIndexArray(Limits, u"limits")->SetElements(limits);
        factory.CreateStandardCollectionParameter(Group, u"group");
        // Labels are keys equal to the names, so the parameter "limit" reads "##limit" in the
        // results.
        for (int32_t id = Unit; id <= Group; ++id)
            dataSet.GetParameter(id)->SetLabel(dataSet.GetParameter(id)->GetName());
        // Comes after the parameters and their starting values are in place. Tests expect modified
        // to be 0 until they change a value.
        dataSet.CreateEditBuffer();
        parameters.AddDataSet(dataSet, dataSetId);
    }
};
