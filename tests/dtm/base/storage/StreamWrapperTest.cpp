/*
 * Checks the bytes in which a stream wrapper stores numbers, texts and variants, and the errors it
 * reports. Values go through CStreamWrapper into a ScriptedStream, whose content is compared byte
 * by byte and then read back. Failures arrive as a CBaseException, and FailureOf reduces it to the
 * code and the description so that a test can compare both. CRepository builds on the wrapper to
 * save and load named variants.
 */
#include "dtm/base/storage/StreamWrapper.h"

#include "dtm/base/BaseException.h"
#include "dtm/base/storage/Repository.h"
#include "platform/com/Object.h"
#include "tests/support/ScriptedStream.h"

#include <gtest/gtest.h>

#include <functional>

using namespace std::string_literals;

namespace {
/// What the operation says when it fails: the code, and for a stream error its result code.
std::pair<ErrorCode, std::u16string> FailureOf(const std::function<void()>& operation) {
    try {
        operation();
    } catch (const CBaseException& error) {
        return {error.GetErrorCode(), error.GetDescription()};
    }
    return {ErrorCode::NotSpecified, u"no failure"};
}

// Fills in the kind and the union member by hand, which allows a VT_BSTR with a null pointer. The
// member must be the one that belongs to the kind.
template <class Value>
Variant Make(VARTYPE kind, Value VARIANT::*member, Value held) {
    VARIANT value;
    value.vt = kind;
    value.*member = held;
    return Variant(value);
}

// A live object for the write test, where any object that is not null will do.
class TestObject final : public ComObject<IUnknown> {};
} // namespace

TEST(StreamWrapper, StoresEachKindInItsForm) {
    // The kind comes first in two bytes, lowest first. A text follows with its size in bytes and a
    // terminating zero: "A" takes 4, an empty text 2 and a null text 0. An empty variant is stored
    // like an empty text, true as FF FF, and a null object as 16 zero bytes.
    const struct {
        Variant value;
        std::string bytes;
    } cases[] = {
        {Variant(u"A"), "\x08\0\x04\0\0\0A\0\0\0"s},
        {Make<BSTR>(VT_BSTR, &VARIANT::bstrVal, nullptr), "\x08\0\0\0\0\0"s},
        {Variant(u""), "\x08\0\x02\0\0\0\0\0"s},
        {Variant(), "\0\0\x02\0\0\0\0\0"s},
        {Variant(-2), "\x03\0\xFE\xFF\xFF\xFF"s},
        {Variant(true), "\x0B\0\xFF\xFF"s},
        {Make<uint8_t>(VT_UI1, &VARIANT::bVal, 7), "\x11\0\x07"s},
        {Variant(1.0), "\x05\0\0\0\0\0\0\0\xF0\x3F"s},
        {Variant(static_cast<IUnknown*>(nullptr)), "\x0D\0"s + std::string(16, '\0')},
    };
    for (const auto& [value, bytes] : cases) {
        ScriptedStream stream;
        CStreamWrapper wrapper{ComPtr<IStream>(&stream)};
        wrapper.WriteVariant(value);
        EXPECT_EQ(stream.content, bytes) << "kind " << value.Kind();
        const Variant back = wrapper.ReadVariant();
        // Reading must use up exactly what was written, or the next value in a stream would start
        // at the wrong byte.
        EXPECT_EQ(stream.position, bytes.size());
        EXPECT_EQ(back.Kind(), value.Kind());
        // Objects are compared by kind alone; for the rest the text stands for the value.
        EXPECT_TRUE(value.Kind() == VT_UNKNOWN || back.Text() == value.Text());
    }
}

TEST(StreamWrapper, NeverCreatesAnObjectThatTheStreamNames) {
    ScriptedStream stream;
    // Kind 9 is VT_DISPATCH, followed by 16 bytes that are not zero. They are read past, and the
    // result keeps the kind but holds a null pointer.
    stream.content = "\x09\0"s + std::string(16, 'c');
    CStreamWrapper wrapper{ComPtr<IStream>(&stream)};
    const Variant value = wrapper.ReadVariant();
    EXPECT_EQ(value.Kind(), VT_DISPATCH);
    EXPECT_EQ(value.Get().punkVal, nullptr);
    EXPECT_EQ(FailureOf([&] { wrapper.WriteVariant(Variant(MakeObject<TestObject>().Get())); }).first,
              ErrorCode::Stream);
}

TEST(StreamWrapper, TellsWhyItFails) {
    // STG_E_READFAULT as a signed decimal number, the form in which descriptions give result
    // codes.
    const auto readFault = u"-2147287010";
    // In turn: a number cut short, a size far beyond the content, an odd size, a text without its
    // terminating zero, and a kind with the array flag 0x2000, which gives DISP_E_TYPEMISMATCH.
    const struct {
        std::string content;
        const char16_t* result;
    } variants[] = {
        {"\x03\0\x01"s, readFault},
        {"\x08\0\xFF\xFF\xFF\xFF"s + "abc", readFault},
        {"\x08\0\x01\0\0\0\0"s, readFault},
        {"\x08\0\x04\0\0\0A\0B\0"s, readFault},
        {"\x08\x20\x02\0\0\0\0\0"s, u"-2147352571"},
    };
    for (const auto& [content, result] : variants) {
        ScriptedStream stream;
        stream.content = content;
        CStreamWrapper wrapper{ComPtr<IStream>(&stream)};
        EXPECT_EQ(FailureOf([&] { wrapper.ReadVariant(); }),
                  std::pair(ErrorCode::Stream, std::u16string(result)));
    }

    ScriptedStream stream;
    CStreamWrapper wrapper{ComPtr<IStream>(&stream)};
    stream.content = "abc";
    EXPECT_EQ(FailureOf([&] { wrapper.ReadDWORD(); }),
              std::pair(ErrorCode::Stream, std::u16string(readFault)));
    // The stream takes 2 of the 4 bytes and reports no error itself, so the wrapper has to notice
    // and give STG_E_WRITEFAULT.
    stream.most = 2;
    EXPECT_EQ(FailureOf([&] { wrapper.WriteDWORD(1); }), std::pair(ErrorCode::Stream, u"-2147287011"s));
    // Once the stream reports an error of its own, that code is passed on instead.
    stream.result = E_FAIL;
    EXPECT_EQ(FailureOf([&] { wrapper.WriteDWORD(1); }), std::pair(ErrorCode::Stream, u"-2147467259"s));
    EXPECT_EQ(FailureOf([&] { wrapper.StoreSeekPointer(); }), std::pair(ErrorCode::Stream, u"-2147467263"s));

    // Without a stream the plain operations report NotInitialized with an empty description. The
    // variant operations differ: they report a stream error with E_INVALIDARG.
    CStreamWrapper none{ComPtr<IStream>()};
    const std::function<void()> operations[] = {
        [&] { none.ReadDWORD(); },
        [&] { none.WriteDWORD(1); },
        [&] { none.ReadString(); },
        [&] { none.WriteString(u""); },
        [&] { none.StoreSeekPointer(); },
        [&] { none.RestoreSeekPointer(); },
        [&] { none.FindInitialReadPosition(); },
    };
    for (const auto& operation : operations)
        EXPECT_EQ(FailureOf(operation), std::pair(ErrorCode::NotInitialized, u""s));
    EXPECT_EQ(FailureOf([&] { none.ReadVariant(); }), std::pair(ErrorCode::Stream, u"-2147024809"s));
    EXPECT_EQ(FailureOf([&] { none.WriteVariant(Variant()); }),
              std::pair(ErrorCode::Stream, u"-2147024809"s));
}

TEST(StreamWrapper, FindsWhereToStartReading) {
    const auto stream = CStreamWrapper::CreateMemoryStream();
    CStreamWrapper wrapper(stream);
    wrapper.WriteDWORD(1);
    // The stored position is 4, between the two numbers.
    wrapper.StoreSeekPointer();
    wrapper.WriteDWORD(2);
    EXPECT_EQ(GetStreamSize(stream), 8U);

    // Writing left the position at the end, and reading now starts at 0. The second call comes at
    // position 4, where data is left, and the next read still gives 2.
    wrapper.FindInitialReadPosition();
    EXPECT_EQ(wrapper.ReadDWORD(), 1U);
    wrapper.FindInitialReadPosition();
    EXPECT_EQ(wrapper.ReadDWORD(), 2U);
    // Reading had reached the end again; going back to 4 gives the second number once more.
    wrapper.RestoreSeekPointer();
    EXPECT_EQ(wrapper.ReadDWORD(), 2U);
}

TEST(Repository, SavesItsItemsInTheOrderOfTheirNames) {
    CRepository repository;
    for (const auto* name : {u"b", u"a", u"B", u"ab"})
        repository.SetItem(name, Variant(true));
    // Setting a name again replaces its value, so the count saved below is 4 and not 5.
    repository.SetItem(u"a", Variant(false));
    ScriptedStream stream;
    CStreamWrapper wrapper{ComPtr<IStream>(&stream)};
    repository.Save(wrapper);
    // Names are ordered by character code, which puts B before a. Unlike a text inside a variant,
    // a name is stored without a terminating zero.
    EXPECT_EQ(stream.content, "\x04\0\0\0"
                              "\x02\0\0\0B\0\x0B\0\xFF\xFF"
                              "\x02\0\0\0a\0\x0B\0\0\0"
                              "\x04\0\0\0a\0b\0\x0B\0\xFF\xFF"
                              "\x02\0\0\0b\0\x0B\0\xFF\xFF"s);

    CRepository loaded;
    loaded.SetItem(u"own", Variant(1));
    loaded.SetItem(u"a", Variant(1));
    // Loading adds to what is there: own stays, while a takes the stored value. It also clears the
    // dirty mark that SetItem would leave.
    loaded.Load(wrapper);
    EXPECT_FALSE(loaded.IsDirty());
    EXPECT_EQ(loaded.GetItem(u"own").Text(), u"1");
    EXPECT_EQ(loaded.GetItem(u"a").Text(), u"0");
    EXPECT_THROW(loaded.GetItem(u"c"), std::runtime_error);

    // A count that the stream does not hold: what was read stays, and the repository is dirty.
    stream.content[0] = '\x05';
    // Load reads from the current position, so the stream has to be set back to the count first.
    stream.position = 0;
    EXPECT_THROW(loaded.Load(wrapper), CBaseException);
    EXPECT_TRUE(loaded.IsDirty());
    EXPECT_EQ(loaded.GetItem(u"b").Text(), u"-1");
}
