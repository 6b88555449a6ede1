#pragma once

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
