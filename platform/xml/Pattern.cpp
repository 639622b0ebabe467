#include "platform/xml/Pattern.h"

#include "platform/com/ComError.h"
#include "platform/xml/Characters.h"

#include <algorithm>
#include <limits>

namespace Xml {
namespace {

constexpr size_t MaxNesting = 32;

class PatternParser {
public:
    explicit PatternParser(std::u16string_view pattern)
        : m_pattern(pattern)
        , m_rest(pattern) {}

    Union ParseAll() {
        Union all = ParseUnion();
        SkipBlanks();
        if (!m_rest.empty())
            Refuse();
        return all;
    }

private:
    [[noreturn]] void Refuse() const {
        throw _com_error(E_FAIL, u"Malformed pattern: " + std::u16string(m_pattern));
    }

    void SkipBlanks() { m_rest.remove_prefix(std::min(m_rest.find_first_not_of(u" \t\r\n"), m_rest.size())); }

    bool Take(std::u16string_view token) {
        SkipBlanks();
        if (!m_rest.starts_with(token))
            return false;
        m_rest.remove_prefix(token.size());
        return true;
    }

    void Expect(std::u16string_view token) {
        if (!Take(token))
            Refuse();
    }

    std::u16string_view TakeName() {
        SkipBlanks();
        if (m_rest.empty() || !IsNameStart(m_rest[0]))
            Refuse();
        return TakeWhile(IsNameCharacter);
    }

    template <class Test>
    std::u16string_view TakeWhile(Test&& test) {
        const auto end = std::ranges::find_if_not(m_rest, test);
        const std::u16string_view taken(m_rest.begin(), end);
        m_rest.remove_prefix(taken.size());
        return taken;
    }

    Union ParseUnion() {
        if (++m_nesting > MaxNesting)
            Refuse();
        Union paths;
        do
            paths.push_back(ParsePath());
        while (Take(u"|"));
        --m_nesting;
        return paths;
    }

    Path ParsePath() {
        Path path;
        bool deep = Take(u"//");
        path.fromDocument = deep || Take(u"/");
        for (;;) {
            path.steps.push_back(ParseStep());
            path.steps.back().deep = deep;
            deep = Take(u"//");
            if (!deep && !Take(u"/"))
                return path;
        }
    }

    Step ParseStep() {
        Step step;
        if (Take(u"(")) {
            step.axis = Axis::Group;
            step.group = ParseUnion();
            Expect(u")");
        } else if (Take(u"..")) {
            step.axis = Axis::Parent;
        } else if (Take(u".")) {
            step.axis = Axis::Self;
        } else {
            step.axis = Take(u"@") ? Axis::Attribute : Axis::Child;
            if (!Take(u"*"))
                step.name = TakeName();
        }
        while (Take(u"["))
            step.filters.push_back(ParseFilter());
        return step;
    }

    Filter ParseFilter() {
        Filter filter;
        SkipBlanks();
        const std::u16string_view digits = TakeWhile([](char16_t c) { return c >= u'0' && c <= u'9'; });
        if (digits.empty())
            filter.conditions = ParseConditions();
        else
            filter.position = ToPosition(digits);
        Expect(u"]");
        return filter;
    }

    static size_t ToPosition(std::u16string_view digits) {
        constexpr size_t beyondAll = std::numeric_limits<uint32_t>::max();
        size_t position = 0;
        for (const char16_t digit : digits)
            position = std::min(position * 10 + (digit - u'0'), beyondAll);
        return position;
    }

    std::vector<Condition> ParseConditions() {
        if (++m_nesting > MaxNesting)
            Refuse();
        std::vector<Condition> conditions;
        do
            conditions.push_back(ParseCondition());
        while (TakeWord(u"and"));
        --m_nesting;
        return conditions;
    }

    Condition ParseCondition() {
        Condition condition;
        const std::u16string_view start = m_rest;
        if (TakeWord(u"not") && Take(u"(")) {
            condition.negated = ParseConditions();
            Expect(u")");
            return condition;
        }
        m_rest = start;
        condition.path = ParsePath();
        if (Take(u"="))
            condition.text = ParseLiteral();
        return condition;
    }

    bool TakeWord(std::u16string_view word) {
        SkipBlanks();
        const bool whole = m_rest.starts_with(word) &&
                           (m_rest.size() == word.size() || !IsNameCharacter(m_rest[word.size()]));
        return whole && Take(word);
    }

    std::u16string_view ParseLiteral() {
        const char16_t quote = Take(u"'") ? u'\'' : u'"';
        if (quote == u'"')
            Expect(u"\"");
        const std::u16string_view text = m_rest.substr(0, m_rest.find(quote));
        m_rest.remove_prefix(text.size());
        if (m_rest.empty())
            Refuse();
        m_rest.remove_prefix(1);
        return text;
    }

    std::u16string_view m_pattern;
    std::u16string_view m_rest;
    size_t m_nesting = 0;
};

} // namespace

Union ParsePattern(std::u16string_view pattern) { return PatternParser(pattern).ParseAll(); }

} // namespace Xml
