#pragma once

#include "construction/section_node.h"

#include <QStringView>

// What people call the kinds of opening: "поворотное окно", "поворотная створка", "нет фурнитуры для поворотной
// створки".
struct OpeningWords {
    QStringView window;
    QStringView sash;
    QStringView ofSash;
};
constexpr OpeningWords wordsOf(OpeningType type)
{
    switch (type) {
    case OpeningType::fixed:
        return {u"глухое", u"глухая", u"глухой"};
    case OpeningType::turn:
        return {u"поворотное", u"поворотная", u"поворотной"};
    case OpeningType::tilt:
        return {u"откидное", u"откидная", u"откидной"};
    case OpeningType::turnTilt:
        return {u"поворотно-откидное", u"поворотно-откидная", u"поворотно-откидной"};
    case OpeningType::shtulp:
        return {u"штульп", u"штульповая", u"штульповой"};
    case OpeningType::unknown:
        return {u"неизвестное", u"неизвестная", u"неизвестной"};
    }
    return {};
}
