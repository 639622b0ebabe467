#include "platform/text/Format.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <optional>
#include <utility>

namespace {
constexpr int Largest = 100;
/// The longest number: 309 digits in front of the point, the point and as many decimals as may be asked for.
using Buffer = std::array<char, 309 + 1 + Largest>;

struct Placeholder {
    bool left = false;
    bool plus = false;
    bool blank = false;
    bool zeros = false;
    bool wide = false; // a 64-bit number
    int width = 0;
    int precision = -1;
    char16_t conversion = 0;
};

bool TakeIf(std::u16string_view& text, std::u16string_view start) {
    if (!text.starts_with(start))
        return false;
    text.remove_prefix(start.size());
    return true;
}

void TakeFlags(std::u16string_view& text, Placeholder& to) {
    for (;; text.remove_prefix(1)) {
        switch (text.empty() ? u'\0' : text.front()) {
        case u'-':
            to.left = true;
            break;
        case u'+':
            to.plus = true;
            break;
        case u' ':
            to.blank = true;
            break;
        case u'0':
            to.zeros = true;
            break;
        default:
            return;
        }
    }
}

/// Empty when the number is too large.
std::optional<int> TakeNumber(std::u16string_view& text) {
    int number = 0;
    for (; !text.empty() && text.front() >= u'0' && text.front() <= u'9'; text.remove_prefix(1)) {
        number = number * 10 + (text.front() - u'0');
        if (number > Largest)
            return std::nullopt;
    }
    return number;
}

void TakeLength(std::u16string_view& text, Placeholder& to) {
    to.wide = TakeIf(text, u"I64") || TakeIf(text, u"ll");
    if (to.wide || TakeIf(text, u"I32"))
        return;
    while (!text.empty() && std::u16string_view(u"hlLw").find(text.front()) != text.npos)
        text.remove_prefix(1);
}

/// Reads what follows a percent sign.
std::optional<Placeholder> TakePlaceholder(std::u16string_view& text) {
    Placeholder placeholder;
    TakeFlags(text, placeholder);
    const auto width = TakeNumber(text);
    if (!width)
        return std::nullopt;
    placeholder.width = *width;
    if (TakeIf(text, u".")) {
        const auto precision = TakeNumber(text);
        if (!precision)
            return std::nullopt;
        placeholder.precision = *precision;
    }
    TakeLength(text, placeholder);
    if (text.empty())
        return std::nullopt;
    placeholder.conversion = text.front();
    text.remove_prefix(1);
    return placeholder;
}

void Append(std::u16string& out, std::string_view ascii) { out.append(ascii.begin(), ascii.end()); }

/// `digits` has no sign; `zeros` leading zeros are added.
void AppendNumber(std::u16string& out, const Placeholder& placeholder, bool negative, std::string_view digits,
                  size_t zeros, bool mayFill) {
    const std::u16string_view sign = negative            ? u"-"
                                     : placeholder.plus  ? u"+"
                                     : placeholder.blank ? u" "
                                                         : u"";
    const size_t length = sign.size() + zeros + digits.size();
    size_t padding = std::max<size_t>(placeholder.width, length) - length;
    if (placeholder.zeros && !placeholder.left && mayFill)
        zeros += std::exchange(padding, 0);
    if (!placeholder.left)
        out.append(padding, u' ');
    out.append(sign).append(zeros, u'0');
    Append(out, digits);
    if (placeholder.left)
        out.append(padding, u' ');
}

void MakeUpperCase(char* begin, char* end) {
    std::transform(begin, end, begin,
                   [](char c) { return c >= 'a' && c <= 'z' ? static_cast<char>(c - 32) : c; });
}

/// Writes one argument as its placeholder says; false when the two do not fit.
class Writer {
public:
    Writer(std::u16string& out, const Placeholder& placeholder)
        : m_out(out)
        , m_placeholder(placeholder) {}

    bool operator()(int64_t value) const {
        const bool negative = value < 0;
        if (IsSigned())
            return Whole(negative ? 0 - static_cast<uint64_t>(value) : static_cast<uint64_t>(value),
                         negative);
        const bool narrow = negative && !m_placeholder.wide && value >= INT32_MIN;
        return (*this)(narrow ? static_cast<uint32_t>(value) : static_cast<uint64_t>(value));
    }

    bool operator()(uint64_t value) const { return Whole(value, false); }

    bool operator()(double value) const {
        std::chars_format format{};
        switch (m_placeholder.conversion | 0x20) {
        case u'f':
            format = std::chars_format::fixed;
            break;
        case u'e':
            format = std::chars_format::scientific;
            break;
        case u'g':
            format = std::chars_format::general;
            break;
        default:
            return false;
        }
        const int precision = m_placeholder.precision < 0 ? 6 : m_placeholder.precision;
        Buffer buffer;
        char* end =
            std::to_chars(buffer.data(), buffer.data() + buffer.size(), std::fabs(value), format, precision)
                .ptr;
        if (m_placeholder.conversion < u'a')
            MakeUpperCase(buffer.data(), end);
        AppendNumber(m_out, m_placeholder, std::signbit(value), {buffer.data(), end}, 0,
                     std::isfinite(value));
        return true;
    }

    bool operator()(std::u16string_view value) const {
        if ((m_placeholder.conversion | 0x20) != u's')
            return false;
        if (m_placeholder.precision >= 0)
            value = value.substr(0, m_placeholder.precision);
        const size_t padding = std::max<size_t>(m_placeholder.width, value.size()) - value.size();
        if (!m_placeholder.left)
            m_out.append(padding, u' ');
        m_out.append(value);
        if (m_placeholder.left)
            m_out.append(padding, u' ');
        return true;
    }

private:
    bool IsSigned() const { return m_placeholder.conversion == u'd' || m_placeholder.conversion == u'i'; }

    bool Whole(uint64_t magnitude, bool negative) const {
        const bool hexadecimal = (m_placeholder.conversion | 0x20) == u'x';
        if (!IsSigned() && !hexadecimal && m_placeholder.conversion != u'u')
            return false;
        std::array<char, 20> buffer;
        char* end =
            std::to_chars(buffer.data(), buffer.data() + buffer.size(), magnitude, hexadecimal ? 16 : 10).ptr;
        if (m_placeholder.conversion == u'X')
            MakeUpperCase(buffer.data(), end);
        const std::string_view digits(buffer.data(), end);
        const size_t wanted = std::max(m_placeholder.precision, 0);
        auto placeholder = m_placeholder;
        if (!IsSigned())
            placeholder.plus = placeholder.blank = false;
        AppendNumber(m_out, placeholder, negative, digits, std::max(wanted, digits.size()) - digits.size(),
                     m_placeholder.precision < 0);
        return true;
    }

    std::u16string& m_out;
    const Placeholder& m_placeholder;
};

std::optional<std::u16string> Fill(std::u16string_view pattern,
                                   std::initializer_list<FormatArgument> arguments) {
    std::u16string out;
    out.reserve(pattern.size() + 16 * arguments.size());
    for (auto argument = arguments.begin();;) {
        const size_t percent = pattern.find(u'%');
        out.append(pattern.substr(0, percent));
        if (percent == pattern.npos)
            return out;
        pattern.remove_prefix(percent + 1);
        if (TakeIf(pattern, u"%")) {
            out += u'%';
            continue;
        }
        const auto placeholder = TakePlaceholder(pattern);
        if (!placeholder || argument == arguments.end() ||
            !std::visit(Writer(out, *placeholder), argument->Value()))
            return std::nullopt;
        ++argument;
    }
}
} // namespace

std::u16string FormatText(std::u16string_view pattern, std::initializer_list<FormatArgument> arguments,
                          bool* fits) {
    auto text = Fill(pattern, arguments);
    if (fits)
        *fits = text.has_value();
    return text ? *std::move(text) : std::u16string(pattern);
}
