#include "specification/profiles/profile_gallery.h"

#include "construction/filling/filling_rules.h"
#include "specification/profiles/profile_texts.h"
#include "ui/display/elided_label.h"
#include "ui/display/picture_box.h"
#include "ui/element_key.h"
#include "ui/layouts.h"

#include <QScrollArea>

using namespace Qt::StringLiterals;

static const QString replacementTitle = u"Выберите замену"_s;
static const QString replacementText = u"Сохранённый выбор останется без изменений до подтверждения."_s;

ProfileReplacementPreview::ProfileReplacementPreview(QWidget* parent)
    : Card({.padding = 16, .radius = 12}, parent),
      title_(new ElidedLabel({}, {.size = 20, .weight = Weight::medium, .lines = 2})),
      name_(new ElidedLabel({}, {.color = &UiColors::secondaryText, .lines = 2})),
      section_(new PictureBox({.radius = 12, .padding = 12, .iconSize = 28, .textSize = 13}))
{
    auto* column = columnIn(this, 4);
    column->addWidget(title_);
    column->addWidget(name_);
    column->addSpacing(12);
    column->addWidget(section_, 1);
}

void ProfileReplacementPreview::show(
    const std::optional<ProfileCatalogElement>& element, const ProductionData& production)
{
    title_->setText(element ? profileElementTitle(*element) : replacementTitle);
    name_->setText(element ? element->name : replacementText);
    if (!element)
        return section_->set({.icon = u"history"_s, .title = replacementTitle, .text = replacementText});
    const bool hasFailed = isProfileDrawingFailed(*element, production);
    section_->set({.picture = profileDrawingUrl(*element, production),
        .isLoading = isProfileDrawingLoading(*element, production),
        .icon = u"image_not_supported"_s,
        .title = hasFailed ? u"Не удалось загрузить чертёж"_s : u"Чертёж не прикреплён"_s});
}

ProfileReplacementOptionTile::ProfileReplacementOptionTile(const QString& title, const QString& text, QWidget* parent)
    : ChoiceCard(ChoiceMark::radio, parent)
{
    constexpr int ofMark = 28;
    auto* column = columnIn(this, 2, {0, 0, ofMark, 0});
    column->addWidget(new ElidedLabel(title, {.size = 13, .weight = Weight::bold, .lines = 2}));
    column->addWidget(new ElidedLabel(text, {.size = 12, .color = &UiColors::secondaryText, .lines = 2}));
    setAccessibleName(title + u", "_s + text);
}

ProfileGallery::ProfileGallery(
    const ProfileChoiceRow& row, const QList<ProfileCatalogElement>& choices, bool isFillingWanted)
    : DialogOf({.title = profileRoleTitle(row.role), .width = 980, .isTall = true, .mostHeight = 720}), row_(row),
      choices_(choices), candidate_(row.element),
      current_(new ElidedLabel({}, {.size = 13, .color = &UiColors::secondaryText, .lines = 2})),
      preview_(new ProfileReplacementPreview)
{
    auto* content = new QWidget;
    auto* column = columnIn(content, 4, {24, 0, 12, 0}); // the list has room for its scroll bar
    column->addWidget(current_);
    if (row.fillingThicknessMm)
        column->addWidget(noteLabel(u"Показаны штапики под заполнение %1 мм"_s.arg(row.fillingThicknessMm)));
    column->addSpacing(8);
    auto* panes = addRow(column, 16, 1);
    panes->addWidget(preview_, 3);
    panes->addWidget(makeList(isFillingWanted), 2);
    setContent(content);

    addCancelButton(u"Закрыть"_s);
    confirm_ = setElementKey(addButton({.text = u"Выбрать"_s, .kind = ButtonKind::filled}),
        u"profile-gallery-confirm-"_s + nameOf(row.role));
    connect(confirm_, &Button::clicked, this, [this] { closeWith(*candidate_); });
    refresh();
}

QWidget* ProfileGallery::makeList(bool isFillingWanted)
{
    auto* list = new QWidget;
    auto* column = columnIn(list, 8, {0, 0, 12, 0});
    const auto add = [&](const QString& title, const QString& text, const std::optional<ProfileCatalogElement>& it) {
        auto* tile = new ProfileReplacementOptionTile(title, text);
        column->addWidget(tile);
        connect(tile, &ChoiceCard::clicked, this, [this, it] { pick(it); });
        return tile;
    };
    if (row_.role == ProfileSystemElementRole::glazingBead && !isFillingWanted)
        none_ = add(u"Без штапика"_s, u"Оставить позицию без выбранного штапика."_s, std::nullopt);
    for (const ProfileCatalogElement& element : std::as_const(choices_))
        tiles_.append(setElementKey(add(profileElementTitle(element), element.name, element),
            u"profile-gallery-item-%1-%2"_s.arg(nameOf(row_.role), element.id)));
    if (choices_.isEmpty())
        column->addWidget(noteLabel(u"В этой системе пока нет ни одного разрешённого штапика."_s));
    column->addStretch();
    auto* area = new QScrollArea;
    area->setFrameShape(QFrame::NoFrame);
    area->setWidgetResizable(true);
    area->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    area->setFocusPolicy(Qt::NoFocus);
    area->setWidget(list);
    area->viewport()->setAutoFillBackground(false);
    list->setAutoFillBackground(false);
    return area;
}

void ProfileGallery::showDrawings(const ProductionData& production)
{
    production_ = production;
    refresh();
}

void ProfileGallery::pick(const std::optional<ProfileCatalogElement>& element)
{
    candidate_ = element;
    refresh();
    if (element)
        emit drawingWanted(*element);
}

void ProfileGallery::refresh()
{
    current_->setText(u"Текущий выбор: "_s + (candidate_ ? profileElementTitle(*candidate_) : u"выберите замену"_s));
    preview_->show(candidate_, production_);
    for (qsizetype at = 0; at < tiles_.size(); ++at)
        tiles_[at]->setChosen(candidate_ && candidate_->id == choices_[at].id);
    if (none_)
        none_->setChosen(!candidate_);
    const bool isBead = row_.role == ProfileSystemElementRole::glazingBead;
    confirm_->setEnabled(candidate_ && (!isBead || row_.fillingThicknessMm));
}

Task<> showProfileChoiceDialog(QWidget& opener, SpecificationState& state, ProfileChoiceRow row)
{
    const Construction& construction = state.facts().construction();
    const auto choices =
        profileElementChoicesForRole(construction, state.facts().production, row.role, row.fillingThicknessMm);
    if (choices.isEmpty() && row.role != ProfileSystemElementRole::glazingBead)
        co_return;
    auto* gallery = new ProfileGallery(row, choices, isGlassApplicable(construction));
    FrameOperations* actions = &state.frameActions();
    QObject::connect(gallery, &ProfileGallery::drawingWanted, actions, &FrameOperations::loadProfileDrawing);
    QObject::connect(
        &state, &State::changed, gallery, [gallery, &state] { gallery->showDrawings(state.facts().production); });
    gallery->showDrawings(state.facts().production);
    if (row.element)
        actions->loadProfileDrawing(*row.element);
    if (const auto chosen = co_await openDialog(opener, gallery))
        actions->setProfileElement(*chosen, row.fillingThicknessMm);
}
