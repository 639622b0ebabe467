#include "dtm/DeviceModel/methods/Operations.h"

#include "dtm/DeviceModel/commands/ICommunication.h"
#include "dtm/DeviceModel/datasets/Parameters.h"
#include "dtm/DeviceModel/methods/HARTMethodEnvironment.h"
#include "tests/support/RecordingCommonServices.h"
#include "tests/support/RecordingDTMBase.h"

#include <gmock/gmock.h>

#include <stdexcept>

namespace {
struct Procedure : IMethod {
    void Run(std::u16string&, std::u16string_view, std::u16string_view, int32_t) override { body(); }
    void Cancel() override { ++cancelled; }
    void Respond(std::u16string_view response) override { answer = response; }
    std::u16string_view GetLabel() const override { return {}; }
    std::u16string_view GetHelp() const override { return {}; }
    bool IsAvailable() const override { return true; }

    std::function<void()> body;
    int cancelled = 0;
    std::u16string answer;
};
} // namespace

TEST(Operations, RunOneMethodAtATimeAndForwardResponsesAndCancels) {
    RecordingCommonServices services;
    RecordingDTMBase base;
    CParameters parameters;
    CBaseLibraryInterfaces library = base.Interfaces(nullptr);
    CHARTMethodEnvironment environment{library, parameters, nullptr, services, nullptr};
    COperations operations(environment);
    auto owned = std::make_unique<Procedure>();
    Procedure& method = *owned;
    environment.methodStore->AddMethod(1, std::move(owned));

    int runs = 0;
    method.body = [&] {
        ++runs;
        EXPECT_TRUE(operations.IsMethodRunning());
        EXPECT_TRUE(operations.ExecuteMethod(1, {}));
        EXPECT_TRUE(operations.ExecuteMethod(1, u"argument"));
        EXPECT_TRUE(operations.CancelMethod());
        EXPECT_TRUE(operations.SetMethodResponse(u"yes"));
        throw std::runtime_error("the device is gone");
    };
    EXPECT_THROW(operations.ExecuteMethod(1, {}), std::runtime_error);
    EXPECT_EQ(runs, 1);
    EXPECT_EQ(method.cancelled, 1);
    EXPECT_EQ(method.answer, u"yes");
    EXPECT_THAT(services.log, testing::ElementsAre(testing::StartsWith("1 Possible endless recursion"),
                                                   testing::StartsWith("0 Possible Corruption")));

    EXPECT_FALSE(operations.IsMethodRunning()) << "a method that throws must not lock out the next";
    method.body = [&] { ++runs; };
    operations.ExecuteMethod(1, {});
    EXPECT_EQ(runs, 2);

    services.log.clear();
    EXPECT_TRUE(operations.ExecuteMethod(2, {}));
    EXPECT_FALSE(operations.CancelMethod());
    EXPECT_FALSE(operations.SetMethodResponse(u"late"));
    EXPECT_THAT(services.log, testing::ElementsAre(
                                  "0 Access violation!|Method with id 2 does not exist",
                                  "1 Corruption in Method Layer|There is a cancel but no method is running.",
                                  "0 There was a response for a method which is not running|late"));
}
