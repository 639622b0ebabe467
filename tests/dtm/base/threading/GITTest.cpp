#include "dtm/base/threading/GIT.h"

#include "dtm/base/CatchOrder.h"
#include "platform/com/Apartment.h"
#include "platform/com/Object.h"

#include <gtest/gtest.h>

namespace {
class TestObject final : public ComObject<IUnknown> {};
} // namespace

TEST(GIT, KeepsAnObjectUntilItsCookieIsRevoked) {
    const ComScope objects;
    auto object = MakeObject<TestObject>();
    const DWORD cookie = GetGIT().RegisterInterface<IUnknown>(object.Get());
    const IUnknown* const address = object.Get();
    object = {};
    EXPECT_EQ(GetGIT().GetInterface<IUnknown>(cookie).Get(), address);
    GetGIT().RevokeInterface(cookie);
    GetGIT().RevokeInterface(cookie);
    EXPECT_FALSE(GetGIT().GetInterface<IUnknown>(cookie));
    EXPECT_FALSE(GetGIT().GetInterface<IUnknown>(0));

    const auto error = KeepError([] { GetGIT().RegisterInterface<IUnknown>(nullptr); });
    EXPECT_EQ(error.GetErrorCode(), ErrorCode::RegisterInterface);
}
