#pragma once

#include "core/enum_text.h"

#include <QString>

#include <optional>

// The words under which the members of an enumeration are stored and sent. Each enumeration has one table:
// constexpr Code<SplitDirection> directions[] = {{SplitDirection::vertical, "vertical"_L1}, ...};
template <typename Enum> struct Code {
    Enum member;
    QLatin1StringView word;
};

// The first word, where a member has several.
template <typename Enum, std::size_t count>
constexpr QLatin1StringView codeOf(const Code<Enum> (&codes)[count], Enum member)
{
    for (const auto& code : codes)
        if (code.member == member)
            return code.word;
    return {};
}

// Compared exactly: another spelling is another word.
template <typename Enum, std::size_t count>
std::optional<Enum> memberOf(const Code<Enum> (&codes)[count], QStringView word)
{
    for (const auto& code : codes)
        if (code.word == word)
            return code.member;
    return std::nullopt;
}

// Whether every member has a word: one without it would be stored as nothing and read back as another.
// static_assert(isComplete(directions));
// `wordless`: the one member that has none, as the one for what only a newer server knows.
template <typename Enum, std::size_t count>
consteval bool isComplete(const Code<Enum> (&codes)[count], std::optional<std::type_identity_t<Enum>> wordless = {})
{
    using namespace enum_text_detail;
    constexpr auto names = namesOf<Enum>(std::make_integer_sequence<int, mostMembers>());
    for (std::size_t value = 0; value < names.size(); ++value) {
        const bool isMember = names[value].front() != '('; // "(OpeningType)7" is none
        if (isMember && Enum(value) != wordless && codeOf(codes, Enum(value)).isEmpty())
            return false;
    }
    return true;
}
