/*
 * Reads a schema version from text, choosing by the number of dotted parts whether a field is a
 * whole part or a single digit.
 */
#include "dtm/base/versions/SchemaVersion.h"

#include "dtm/base/CatchOrder.h"
#include "dtm/base/Conversions.h"
#include "dtm/base/StringUtilities.h"

#include <algorithm>
#include <string>
#include <vector>

namespace {

/// Parses the text after the only dot: one digit for each field, and 0 for any other character.
void ReadDigits(std::u16string_view digits, SchemaVersion& version) {
    // The major field is missing here because Parse reads it from the part before the dot. "1.2x"
    // thus gives minor 2 and release 0, and leaves build alone.
    int32_t* const fields[] = {&version.minor, &version.release, &version.build};
    for (size_t i = 0; i < std::min(std::size(fields), digits.size()); ++i)
        *fields[i] = digits[i] >= u'0' && digits[i] <= u'9' ? digits[i] - u'0' : 0;
}

void ReadFields(const std::vector<std::u16string>& parts, SchemaVersion& version) {
    int32_t* const fields[] = {&version.major, &version.minor, &version.release, &version.build};
    // Parts after the fourth are ignored.
    for (size_t i = 0; i < std::min(std::size(fields), parts.size()); ++i)
        *fields[i] = CConversions::to_long(parts[i]);
}

} // namespace

void SchemaVersion::Parse(std::u16string_view text) {
    LogErrors([&] {
        std::vector<std::u16string> parts;
        CStringUtilities::Split(text, parts, u".");
        if (parts.size() < 2)
            throw CBaseException(ErrorCode::SchemaVersion);

        // Works on a copy, so an exception on the way leaves the object as it was; fields without
        // text keep their present values.
        SchemaVersion version = *this;
        if (parts.size() == 2) {
            version.major = CConversions::to_long(parts.front());
            ReadDigits(parts.back(), version);
        } else {
            ReadFields(parts, version);
        }
        *this = version;
    });
}
