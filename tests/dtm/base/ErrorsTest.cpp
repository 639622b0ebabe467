/*
 * Checks how exceptions of several types become one kind of error with a code, a message, a
 * description and a trail of places. Lambdas that throw run inside CInner and COuter, where
 * PassOnErrors converts the exception and adds its place. KeepError and LogErrors end that path by
 * giving back a value, while DescribeCaught shows what the log would say. Further tests cover the
 * parsing of function signatures, the texts that belong to codes, and the COM error information
 * that ReportError leaves for GetErrorInfo to fetch.
 */
#include "dtm/base/CatchOrder.h"
#include "dtm/base/ErrorTexts.h"
#include "dtm/base/SourceLocation.h"
#include "dtm/base/StringUtilities.h"
#include "platform/com/ErrorInfo.h"
#include "platform/com/Registry.h"
#include "platform/text/Utf.h"

#include <gmock/gmock.h>

#include <functional>
#include <stdexcept>

using testing::ElementsAre;

namespace {
// An exception that is an adapter but no CBaseException. Its number 524 has to match
// ErrorCode::ItemNotFound, which is what the table of cases expects after conversion.
struct ForeignError : IBaseExceptionAdapter {
    uint16_t GetErrorCode() const override { return 524; }
    std::u16string GetSource() const override { return u"Their::Place"; }
    std::u16string GetDescription() const override { return u"theirs"; }
};

/// Two services on top of each other, as errors pass through them.
struct CInner {
    // The name of this method is part of what is tested: the trail must say CInner::Run although
    // PassOnErrors is given a lambda.
    static int Run(const std::function<void()>& work) {
        return PassOnErrors([&] {
            work();
            return 7;
        });
    }
};
struct COuter {
    static int Run(const std::function<void()>& work) {
        return PassOnErrors([&] { return CInner::Run(work); });
    }
};

/// The names of a trail, without their files and lines.
std::vector<std::u16string> Names(const std::u16string& trail) {
    // An entry starts with the method name and a space, so cutting at the first space leaves the
    // name. A trail that ends in a line break gives one more, empty name, because Split returns an
    // empty last piece.
    std::vector<std::u16string> names;
    CStringUtilities::Split(trail, names, u"\n");
    for (auto& name : names)
        name = CStringUtilities::BeforeFirstOf(name, u" ");
    return names;
}

// Its members have signatures that are hard to take apart: template arguments in the class and the
// return type, operators whose names contain a space, a bracket or parentheses, and a parameter
// with parentheses of its own.
template <class T>
struct Queue {
    struct Inner {
        static std::string Name() { return Here(); }
    };
    // A conversion to bool cannot return its name as the other members do, so it compares the name
    // itself and the test just checks for true.
    explicit operator bool() const { return Here() == "Queue::operator bool"; }
    std::string operator()(int) const { return Here(); }
    std::string operator<(const Queue&) const { return Here(); }
    std::pair<std::string, T>* Get(void (*)(int)) {
        result.first = Here();
        return &result;
    }
    std::pair<std::string, T> result;

    // The place must be a default argument: it is then evaluated where Here is called and names
    // the calling member. Calling current() in the body would name Here instead.
    static std::string Here(const std::source_location& place = std::source_location::current()) {
        return MethodName(place.function_name());
    }
};
} // namespace

TEST(SourceLocation, NamesClassAndMethod) {
    Queue<std::vector<int>> queue;
    EXPECT_TRUE(queue);
    EXPECT_EQ(queue(1), "Queue::operator()");
    EXPECT_EQ(queue < queue, "Queue::operator<");
    EXPECT_EQ(queue.Get(nullptr)->first, "Queue::Get");
    EXPECT_EQ(decltype(queue)::Inner::Name(), "Inner::Name");

    // The same lambda is spelled in the ways of different compilers. What stays is the method with
    // its innermost class, so A::B::Make becomes B::Make, and an unnamed namespace is dropped.
    for (const auto& [signature, name] : std::initializer_list<std::pair<std::string_view, std::string_view>>{
             {"int main()", "main"},
             {"auto COuter::Call(int)::<lambda()>", "COuter::Call"},
             {"auto COuter::Call(int)::(anonymous class)::operator()() const", "COuter::Call"},
             {"void (anonymous namespace)::Free(int)", "Free"},
             {"decltype (body()) {anonymous}::Pass(F&&) [with F = X::Y(int)::<lambda()>]", "Pass"},
             {"std::function<void (int)> A::B::Make()", "B::Make"},
             {"A::~A()", "A::~A"},
             {"", ""}})
        EXPECT_EQ(MethodName(signature), name) << signature;

    EXPECT_THAT(ToUtf8(FormatSourceLocation()),
                testing::MatchesRegex(".*TestBody \\(tests/dtm/base/ErrorsTest.cpp:[0-9]+\\)"));
}

TEST(CatchOrder, ConvertsEveryKindOfExceptionToAnErrorAndALogEntry) {
    // E_FAIL supplies the error message line, and the two other values come from the arguments of
    // the _com_error thrown below.
    const auto report = u"Report:\nDescription: desc\nError Message: Unspecified error\nSource: src\n";
    // Each case lists first what the converted error holds and then what the log gets, since the
    // two messages can differ for one exception.
    const struct {
        std::function<void()> fail;
        ErrorCode code;
        std::u16string message, description;
        std::u16string loggedMessage, loggedDetail;
    } cases[] = {
        {[] { throw CBaseException(ErrorCode::RejectedByStateMachine, u"d"); },
         ErrorCode::RejectedByStateMachine, u"Operation rejected by the state machine", u"d",
         u"Operation rejected by the state machine", u"d"},
        {[] { throw _com_error(E_FAIL, u"desc", u"src"); }, ErrorCode::ComException,
         u"Catched COM wrapper exception", report, u"COM exception", report},
        {[] { throw std::u16string(u"text"); }, ErrorCode::NotSpecified, u"text", u"", u"text", u""},
        {[] { throw std::runtime_error("f\xC3\xBCr"); }, ErrorCode::StandardException,
         u"Catched standard exception", u"f\u00fcr", u"Standard exception", u"f\u00fcr"},
        {[] { throw ForeignError(); }, ErrorCode::ItemNotFound, u"Item was not found in the collection",
         u"theirs", u"IBaseExceptionAdapter Exception, ErrorCode=524", u"theirs"},
        {[] { throw 42; }, ErrorCode::Unknown, u"Unknwon error", u"", u"Unhandled Exception", u""},
    };
    for (const auto& c : cases) {
        // Here the exception passes through CInner and is converted on the way, so KeepError
        // returns the finished error.
        const auto error = KeepError([&] { CInner::Run(c.fail); });
        EXPECT_TRUE(error.IsSet());
        EXPECT_EQ(error.GetErrorCode(), c.code);
        EXPECT_EQ(error.GetMessage(), c.message);
        EXPECT_EQ(error.GetDescription(), c.description);
        // The same exception is now thrown without CInner, so that DescribeCaught sees its
        // original type. It is handed just a location and has to be called while the exception is
        // being handled.
        try {
            c.fail();
        } catch (...) {
            const auto caught = DescribeCaught(std::source_location::current());
            EXPECT_EQ(caught.message, c.loggedMessage);
            EXPECT_EQ(caught.detail, c.loggedDetail);
        }
    }
    EXPECT_FALSE(KeepError([] { COuter::Run([] {}); }).IsSet());
    // When the work fails, the first argument comes back in place of the 7 that CInner would
    // return.
    EXPECT_EQ(LogErrors(-1, [] { return COuter::Run([] { throw 42; }); }), -1);
}

TEST(CatchOrder, PutsEachPlaceInFrontOfTheTrail) {
    const auto trail = [](auto fail) {
        try {
            COuter::Run(fail);
        } catch (const CBaseException& error) {
            return error.GetSource();
        }
        return std::u16string();
    };
    // CInner adds its place first because the exception reaches it first; COuter then puts its own
    // in front.
    EXPECT_THAT(Names(trail([] { throw std::runtime_error(""); })),
                ElementsAre(u"COuter::Run", u"CInner::Run"));
    EXPECT_TRUE(trail([] { throw ForeignError(); }).ends_with(u")\n"))
        << "an adapter's own trail starts empty";

    // What is logged is where the error was made, not where it was caught.
    try {
        throw CBaseException(ErrorCode::Busy, {}, std::source_location());
    } catch (...) {
        // One name means that the catching place given to DescribeCaught was not added to the
        // place of the error.
        EXPECT_EQ(Names(DescribeCaught(std::source_location::current()).place).size(), 1U);
    }
}

TEST(BaseException, TakesItsMessageFromItsCode) {
    EXPECT_FALSE(CBaseException().IsSet());
    EXPECT_EQ(CBaseException().GetErrorCode(), ErrorCode::NotSpecified);
    EXPECT_EQ(CBaseException(ErrorCode::NotSpecified, u"d").GetMessage(), u"");
    // A number without a text gives a fixed marker, whereas NotSpecified gives an empty message.
    EXPECT_EQ(CBaseException(static_cast<ErrorCode>(600)).GetMessage(), u"_not_found_");
    EXPECT_EQ(DefaultErrorText(ErrorCode::LockDataSet), u"DataSet cannot be locked");
    EXPECT_EQ(DefaultErrorText(static_cast<ErrorCode>(511)), u"_not_found_");
    // Just the first %m is replaced, so the second one stays as it is.
    EXPECT_EQ(CBaseException::WithMessage(u"m", u"d").Format(u"%d %m %m"), u"d m %m");
}

TEST(BaseException, LeavesErrorInformationForTheCaller) {
    constexpr GUID interfaceId = MakeGuid("{B8464836-297A-4AD8-9862-E5A5B78FBB18}");
    const CBaseException error(ErrorCode::RejectedByStateMachine);
    // The result is the number of the code added to 0x80040000, which makes 525 the number of
    // RejectedByStateMachine. With an empty class id the source stays empty.
    EXPECT_EQ(error.ReportError(GUID{}, interfaceId), MakeHresult(0x80040000 + 525));
    const auto info = GetErrorInfo();
    ASSERT_TRUE(info);
    EXPECT_EQ(info->iid, interfaceId);
    EXPECT_EQ(info->source, u"");
    EXPECT_EQ(info->description, u"Operation rejected by the state machine");

    const CLSID classId = UuidCreate();
    SetRegistryFile({});
    const RegistryValue progId[] = {
        {u"CLSID\\" + StringFromCLSID(classId) + u"\\ProgID", u"", u"Test.Class.1"}};
    // The ProgID has to be registered before the second ReportError, because that call turns the
    // class id into the source name.
    RegUpdate(HKEY_CLASSES_ROOT, {}, progId);
    error.ReportError(classId, interfaceId);
    EXPECT_EQ(GetErrorInfo()->source, u"Test.Class.1");
}
