#include "documents/design/document_design_form.h"

#include "documents/design/document_template_card.h"
#include "ui/controls/button.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/display/picture_box.h"
#include "ui/element_key.h"
#include "ui/even_columns.h"
#include "ui/fields/color_swatches.h"
#include "ui/fields/text_field.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

namespace {

const QStringList accentSwatchColors{
    u"#2563EB"_s, u"#0F766E"_s, u"#7C3AED"_s, u"#C2410C"_s, u"#BE123C"_s, u"#334155"_s};

constexpr int shadow = 8; // of a raised card, which takes that much room around it
constexpr int compactWidth = 760;

struct InputLook {
    DesignText place;
    TextFieldOptions field;
    QString (*check)(const QString&) = nullptr;
    QString key = {};
};

QList<InputLook> inputLooks()
{
    return {
        {&DocumentDesign::companyName, {.label = u"Название компании *"_s, .limit = 255}, validateCompanyName,
            u"document-design-company-name"_s},
        {&DocumentDesign::tagline,
            {.label = u"Короткая подпись"_s, .hint = u"Например: Окна для комфортной жизни"_s, .limit = 255}},
        {&DocumentDesign::phone, {.label = u"Телефон"_s, .limit = 64}},
        {&DocumentDesign::email, {.label = u"Email"_s, .limit = 255}, validateDesignEmail},
        {&DocumentDesign::website, {.label = u"Сайт"_s, .hint = u"okna.example"_s, .limit = 255}},
        {&DocumentDesign::address, {.label = u"Адрес"_s, .limit = 500, .mostLines = 2}},
    };
}

ElidedLabel* titleLabel(const QString& text)
{
    return new ElidedLabel(text, {.size = 17, .weight = Weight::bold, .lines = 0});
}

struct DesignSection {
    Card* card;
    QVBoxLayout* body;
};

DesignSection designSection(const QString& title = {}, const QString& text = {})
{
    auto* card = new Card({.isRaised = true, .padding = 18, .radius = 12});
    QVBoxLayout* body = columnIn(card, 6);
    if (!title.isEmpty())
        body->addWidget(titleLabel(title));
    if (!text.isEmpty())
        body->addWidget(paragraphLabel(text));
    return {card, body};
}

QWidget* buildIntroduction()
{
    const DesignSection section = designSection();
    QHBoxLayout* row = addRow(section.body, 14);
    row->addWidget(new IconView(u"description"_s, 28, &UiColors::main), 0, Qt::AlignTop);
    QVBoxLayout* texts = addColumn(row, 6, 1);
    texts->addWidget(titleLabel(u"Единое оформление компании"_s));
    texts->addWidget(paragraphLabel(
        u"Логотип, реквизиты и выбранный макет применяются к новым коммерческим предложениям. Заголовок «Коммерческое "
        u"предложение» задаётся системой. Выпущенные версии КП остаются неизменными."_s));
    return section.card;
}

void showNote(ElidedLabel& note, const QString& text)
{
    note.setText(text);
    note.setVisible(!text.isEmpty());
}

// By a colleague, while the member was changing the same.
QString savedNow(const QString& other)
{
    return other.isEmpty() ? QString() : u"Сейчас сохранено: "_s + other;
}

} // namespace

DocumentDesignForm::DocumentDesignForm(DocumentDesignState& state, QWidget* parent)
    : ScrollPage({.mostWidth = 1080 + 2 * shadow, .gap = 20 - 2 * shadow}, parent), state_(state)
{
    for (QWidget* section : {buildIntroduction(), buildLogo(), buildRequisites(), buildTemplates(), buildColors()})
        content()->addWidget(section);
    content()->addSpacing(shadow);
    content()->addWidget(buildActions());
    content()->addStretch(1);
    connect(&state_, &DocumentDesignState::changed, this, &DocumentDesignForm::refresh);
    refresh();
}

QWidget* DocumentDesignForm::buildLogo()
{
    const DesignSection section = designSection();
    logoRow_ = addRow(section.body, 18);
    logo_ = new PictureBox({.radius = 12, .padding = 14, .iconSize = 38, .textSize = 12});
    logoRow_->addWidget(logo_);
    QVBoxLayout* texts = addColumn(logoRow_, 6, 1);
    texts->addWidget(titleLabel(u"Логотип компании"_s));
    texts->addWidget(
        paragraphLabel(u"PNG или JPEG, до 2 МБ. Rivton очищает файл и сохраняет безопасную копию для документов."_s));
    texts->addWidget(logoSize_ = noteLabel({}));
    QHBoxLayout* tools = addRow(texts, 8);
    tools->setContentsMargins(0, 6, 0, 0);
    buttons_.upload =
        setElementKey(new Button({.text = u"Загрузить"_s, .icon = u"file_upload"_s, .kind = ButtonKind::filled}),
            u"document-design-upload-logo"_s);
    buttons_.removeLogo = new Button({.text = u"Убрать"_s, .icon = u"delete_outline"_s, .kind = ButtonKind::text});
    tools->addWidget(buttons_.upload);
    tools->addWidget(buttons_.removeLogo);
    tools->addStretch(1);
    texts->addStretch(1);
    connect(buttons_.upload, &Button::clicked, &state_, &DocumentDesignState::pickAndUploadLogo);
    connect(buttons_.removeLogo, &Button::clicked, &state_, &DocumentDesignState::removeLogoFromDesign);
    return section.card;
}

QWidget* DocumentDesignForm::buildRequisites()
{
    const DesignSection section = designSection(
        u"Данные компании в шапке"_s, u"Заполняйте только те контакты, которые нужно показывать клиенту."_s);
    section.body->addSpacing(8);
    auto* fields = new QWidget;
    section.body->addWidget(fields);
    auto* columns = new EvenColumns(fields, {.columns = [](int width) { return width < 640 ? 1 : 2; }, .gap = 14});
    for (const InputLook& look : inputLooks()) {
        auto* field = setElementKey(new TextField(look.field), look.key);
        columns->addWidget(field);
        inputs_.append({look.place, field, look.check});
        connect(field, &TextField::edited, this, [this, field, place = look.place](const QString& text) {
            field->setError({});
            state_.setText(place, text);
        });
    }
    return section.card;
}

QWidget* DocumentDesignForm::buildTemplates()
{
    const DesignSection section = designSection(u"Макет шапки"_s, u"Выберите один из трёх готовых макетов."_s);
    section.body->addSpacing(8);
    section.body->addWidget(templates_ = new QWidget);
    section.body->addWidget(otherTemplate_ = noteLabel({}));
    new EvenColumns(templates_, {.columns = [](int width) { return width >= 850 ? 3 : width >= 560 ? 2 : 1; }});
    return section.card;
}

QWidget* DocumentDesignForm::buildColors()
{
    const DesignSection section =
        designSection(u"Акцентный цвет"_s, u"Используется для линии или цветной панели шаблона."_s);
    section.body->addSpacing(8);
    colors_ = new ColorSwatches(
        accentSwatchColors, {.size = 44, .elementKey = u"document-design-color-"_s, .hasHints = true});
    section.body->addWidget(colors_);
    section.body->addWidget(otherColor_ = noteLabel({}));
    connect(colors_, &ColorSwatches::chosen, &state_,
        [this](const QString& color) { state_.choose(&DocumentDesign::accentColor, color); });
    return section.card;
}

QWidget* DocumentDesignForm::buildActions()
{
    auto* actions = new QWidget;
    actionRow_ = rowIn(actions, 10, {shadow, 0, shadow, 0});
    actionRow_->addStretch(1);
    const auto add = [this](const ButtonOptions& options, const QString& key = {}) {
        auto* button = setElementKey(new Button(options), key);
        actionRow_->addWidget(button);
        return button;
    };
    buttons_.preview =
        add({.text = u"Предпросмотр PDF"_s, .icon = u"picture_as_pdf"_s, .kind = ButtonKind::outlined, .height = 44},
            u"document-design-preview"_s);
    buttons_.save = add({.text = u"Сохранить"_s, .icon = u"save"_s, .kind = ButtonKind::filled, .height = 44},
        u"document-design-save"_s);
    buttons_.reset = add({.text = u"По умолчанию"_s, .icon = u"restart_alt"_s, .kind = ButtonKind::text, .height = 44});
    connect(buttons_.preview, &Button::clicked, this, [this] {
        if (validate())
            state_.previewDesign();
    });
    connect(buttons_.save, &Button::clicked, this, [this] {
        if (validate())
            state_.saveDesign();
    });
    connect(buttons_.reset, &Button::clicked, &state_, &DocumentDesignState::resetDesignToDefault);
    return actions;
}

// The first input that is wrong gets the focus.
bool DocumentDesignForm::validate()
{
    TextField* wrong = nullptr;
    for (const Input& input : inputs_) {
        const QString error = input.check ? input.check(input.field->text()) : QString();
        input.field->setError(error);
        if (!wrong && !error.isEmpty())
            wrong = input.field;
    }
    if (!wrong)
        return true;
    wrong->editor()->setFocus();
    ensureWidgetVisible(wrong);
    return false;
}

void DocumentDesignForm::refresh()
{
    if (!state_.loadedDesign())
        return;
    const DocumentDesign design = state_.design();
    for (const Input& input : inputs_) {
        input.field->setText(design.*input.place);
        input.field->setHelp(savedNow(state_.savedByColleague(input.place)));
    }
    showNote(*otherColor_, savedNow(state_.savedByColleague(&DocumentDesign::accentColor)));
    refreshLogo();
    refreshTemplates();
    colors_->setCurrent(design.accentColor);

    const auto running = state_.running();
    const auto set = [&](Button* button, DesignWork work, bool isPossible = true) {
        button->setBusy(running == work);
        button->setEnabled(running == work || (!running && isPossible));
    };
    set(buttons_.upload, DesignWork::upload);
    set(buttons_.removeLogo, DesignWork::removeLogo);
    set(buttons_.preview, DesignWork::preview);
    set(buttons_.save, DesignWork::save, state_.isDirty());
    set(buttons_.reset, DesignWork::reset, !state_.loadedDesign()->isDefault);
}

void DocumentDesignForm::refreshLogo()
{
    const std::optional<DocumentLogo>& logo = state_.loadedDesign()->logo;
    const QByteArray& bytes = state_.logoBytes();
    const QString picture = bytes.isEmpty() ? QString() : u"data:;base64,"_s + QString::fromLatin1(bytes.toBase64());
    logo_->set({.picture = picture,
        .icon = logo ? u"broken_image"_s : u"image"_s,
        .title = logo ? u"Не удалось показать логотип"_s : u"Логотип не загружен"_s});
    showNote(*logoSize_, logo ? u"%1 × %2 px"_s.arg(logo->width).arg(logo->height) : QString());
    buttons_.upload->setText(logo ? u"Заменить"_s : u"Загрузить"_s);
    buttons_.removeLogo->setVisible(logo.has_value());
}

void DocumentDesignForm::refreshTemplates()
{
    const DocumentDesign design = state_.design();
    if (std::exchange(shownTemplates_, design.templates) != design.templates) {
        qDeleteAll(cards_);
        cards_.clear();
        for (const DocumentTemplateOption& option : std::as_const(shownTemplates_)) {
            auto* card = new DocumentTemplateCard(option);
            templates_->layout()->addWidget(card);
            cards_.append(card);
            connect(card, &Card::clicked, &state_,
                [this, code = option.code] { state_.choose(&DocumentDesign::templateCode, code); });
        }
    }
    const auto other = std::ranges::find(
        shownTemplates_, state_.savedByColleague(&DocumentDesign::templateCode), &DocumentTemplateOption::code);
    showNote(*otherTemplate_, other == shownTemplates_.end() ? QString() : savedNow(other->name));
    for (qsizetype i = 0; i < cards_.size(); ++i)
        cards_[i]->set(shownTemplates_[i].code == design.templateCode, QColor(design.accentColor));
}

void DocumentDesignForm::resizeEvent(QResizeEvent* event)
{
    ScrollPage::resizeEvent(event);
    const bool isCompact = width() < compactWidth;
    if (std::exchange(isCompact_, isCompact) == isCompact)
        return;
    constexpr int logoHeight = 132, logoWidth = 250;
    const int side = (isCompact ? 16 : 24) - shadow;
    widget()->layout()->setContentsMargins(side, 18 - shadow, side, 48);
    const auto direction = isCompact ? QBoxLayout::TopToBottom : QBoxLayout::LeftToRight;
    logoRow_->setDirection(direction);
    actionRow_->setDirection(direction);
    logo_->setFixedHeight(logoHeight);
    logo_->setMinimumWidth(isCompact ? 0 : logoWidth);
    logo_->setMaximumWidth(isCompact ? QWIDGETSIZE_MAX : logoWidth);
    for (Button* button : {buttons_.preview, buttons_.save, buttons_.reset})
        button->setSizePolicy(isCompact ? QSizePolicy::Expanding : QSizePolicy::Fixed, QSizePolicy::Fixed);
}
