#include "price_lists/pick_price_list.h"

using namespace Qt::StringLiterals;

Task<std::optional<PickedFile>> pickPriceList(QWidget& screen)
{
    return pickFile(screen,
        {.title = u"Выберите прайс поставщика"_s,
            .kind = u"Прайсы"_s,
            .extensions = {u"csv"_s, u"xls"_s, u"xlsx"_s, u"xlsm"_s},
            .mostBytes = 200 * 1024 * 1024}); // some come with pictures
}
