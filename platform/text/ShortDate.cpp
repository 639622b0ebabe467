#include "platform/text/ShortDate.h"

#include "platform/text/Utf.h"

#include <clocale>
#include <ctime>
#include <memory>

std::u16string FormatShortDate(double date) {
    constexpr time_t DaysBefore1970 = 25569;
    constexpr time_t SecondsPerDay = 86400;
    const time_t midnight = (static_cast<time_t>(date) - DaysBefore1970) * SecondsPerDay;
    tm day{};
    gmtime_r(&midnight, &day);

    using Locale = std::unique_ptr<std::remove_pointer_t<locale_t>, decltype(&freelocale)>;
    Locale locale(newlocale(LC_TIME_MASK, "", nullptr), freelocale);
    if (!locale)
        locale.reset(newlocale(LC_TIME_MASK, "C", nullptr));

    char text[256];
    return FromUtf8({text, strftime_l(text, sizeof text, "%x", &day, locale.get())});
}
