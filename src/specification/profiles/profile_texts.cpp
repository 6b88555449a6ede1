#include "specification/profiles/profile_texts.h"

#include "construction/edits/hardware_option_rows.h"

using namespace Qt::StringLiterals;

static QString usageLabel(ProfileElementUsage usage)
{
    switch (usage) {
    case ProfileElementUsage::windowSash:
        return u"оконная створка"_s;
    case ProfileElementUsage::doorSashInward:
        return u"дверная створка внутреннего открывания"_s;
    case ProfileElementUsage::doorSashOutward:
        break;
    }
    return u"дверная створка наружного открывания"_s;
}

QString profileElementTitle(const ProfileCatalogElement& element)
{
    const QString article = element.article.trimmed();
    const QString title = article.isEmpty() ? element.name : article;
    const auto usage = profileElementUsage(nameOf(element.role), element.name, element.notes);
    return usage ? title + u" - "_s + usageLabel(*usage) : title;
}

QString profileStripSubtitle(const ProfileChoiceRow& row)
{
    const QString chosen = row.element ? profileElementTitle(*row.element) : row.value;
    const QString text = chosen.isEmpty() ? row.title : chosen;
    return row.isOffered ? text : noLongerOffered(text);
}

QString profileGalleryKey(const ProfileChoiceRow& row)
{
    const QString key = u"profile-gallery-open-"_s + nameOf(row.role);
    if (row.role != ProfileSystemElementRole::glazingBead && row.role != ProfileSystemElementRole::additional)
        return key;
    const QString id = row.element ? row.element->id.trimmed() : QString();
    const QString own = id.isEmpty() ? row.key.trimmed() : id;
    return key + u'-' + (own.isEmpty() ? row.title.trimmed() : own);
}

QString profileRoleTitle(ProfileSystemElementRole role)
{
    switch (role) {
    case ProfileSystemElementRole::frame:
        return u"Рамы системы"_s;
    case ProfileSystemElementRole::sash:
        return u"Створки системы"_s;
    case ProfileSystemElementRole::stulp:
        return u"Штульпы системы"_s;
    case ProfileSystemElementRole::mullion:
        return u"Импосты системы"_s;
    case ProfileSystemElementRole::glazingBead:
        return u"Штапики системы"_s;
    case ProfileSystemElementRole::reinforcement:
        return u"Армирование системы"_s;
    case ProfileSystemElementRole::component:
        return u"Комплектующие профильной системы"_s;
    case ProfileSystemElementRole::additional:
        break;
    }
    return u"Доп. профили системы"_s;
}
