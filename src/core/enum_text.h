#pragma once

#include <QString>

#include <array>
#include <string_view>
#include <utility>

// enumText(OpeningType::turnTilt) is "OpeningType.turnTilt", for logs and reports. What is stored or sent has words of
// its own (core/codes.h), so that renaming a member in the code changes no file.

namespace enum_text_detail {

// The compiler writes the member into the name of this function, whatever its enumeration.
template <auto member> constexpr std::string_view nameOfMember()
{
#if defined(_MSC_VER) && !defined(__clang__)
    std::string_view name = __FUNCSIG__;
    name.remove_suffix(name.size() - name.rfind(">(void)"));
    name.remove_prefix(name.rfind("nameOfMember<") + std::string_view("nameOfMember<").size());
#else
    std::string_view name = __PRETTY_FUNCTION__; // "... [member = OpeningType::turnTilt]"
    name.remove_suffix(1);
    name.remove_prefix(name.find("member = ") + std::string_view("member = ").size());
#endif
    return name;
}

constexpr int mostMembers = 64;

template <typename Enum, int... values> constexpr auto namesOf(std::integer_sequence<int, values...>)
{
    return std::array{nameOfMember<static_cast<Enum>(values)>()...};
}

} // namespace enum_text_detail

template <typename Enum> QString enumText(Enum member)
{
    using namespace enum_text_detail;
    static constexpr auto names = namesOf<Enum>(std::make_integer_sequence<int, mostMembers>());
    const auto index = std::size_t(member);
    const std::string_view name = index < names.size() ? names[index] : std::string_view();
    return QString::fromLatin1(name.data(), qsizetype(name.size()))
        .replace(QLatin1StringView("::"), QLatin1StringView("."));
}
