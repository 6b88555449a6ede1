#include "positions/connector_dialogs.h"

#include "ui/controls/segmented_choice.h"
#include "ui/display/elided_label.h"
#include "ui/fields/dropdown_field.h"

#include <QBoxLayout>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

using Options = QList<ConnectorProfileOption>;

QString millimetresOrDash(std::optional<int> mm)
{
    return mm ? QString::number(*mm) : u"—"_s;
}

QString gapAndDepth(const ConnectorProfileOption& option)
{
    return u"%1 мм · глубина %2 мм"_s.arg(
        millimetresOrDash(option.jointGapMm), millimetresOrDash(option.sectionDepthMm));
}

Options ofFinish(Options options, const QString& finishMode)
{
    options.removeIf([&](const ConnectorProfileOption& option) { return option.finishMode != finishMode; });
    return options;
}

// The first one that can be had, else the first one.
const ConnectorProfileOption& usualOption(const Options& options)
{
    const auto selectable = std::ranges::find(options, true, &ConnectorProfileOption::isSelectable);
    return selectable == options.end() ? options.first() : *selectable;
}

// Of the one that it has, or had before its frames changed.
QString nameOf(const AssemblyConnection& connection)
{
    return connection.connectorName.isEmpty() ? connection.setAside.name : connection.connectorName;
}

// The one that the connector has. Where it has none, the same one for the frames that it joins by now. Nothing when
// that is not offered any more, or was saved as a draft without it: another one would change sizes and corners unasked.
std::optional<ConnectorProfileOption> optionInForce(const AssemblyConnection& connection, const Options& options)
{
    const Options offered = ofFinish(options, connection.finishMode);
    const QString& id = connection.profileSystemElementId;
    const QString name = nameOf(connection);
    const auto chosen = std::ranges::find_if(offered, [&](const ConnectorProfileOption& option) {
        return id.isEmpty() ? !option.name.isEmpty() && name.endsWith(option.name)
                            : option.id == id; // its article may be another one
    });
    return chosen == offered.end() ? std::nullopt : std::optional(*chosen);
}

// The same profile in another colour may be an element of its own.
std::optional<ConnectorProfileOption> sameProfile(const ConnectorProfileOption& wanted, const Options& offered)
{
    auto same = std::ranges::find(offered, wanted.id, &ConnectorProfileOption::id);
    if (same == offered.end() && !wanted.article.isEmpty())
        same = std::ranges::find(offered, wanted.article, &ConnectorProfileOption::article);
    return same == offered.end() ? std::nullopt : std::optional(*same);
}

QList<Choice> choicesOf(const Options& options)
{
    QList<Choice> choices;
    for (const ConnectorProfileOption& option : options)
        choices.append({.key = option.id,
            .text = connectorDisplayName(option) + (option.isSelectable ? QString() : u" · недоступен"_s),
            .isEnabled = option.isSelectable});
    return choices;
}

ElidedLabel* addLine(QVBoxLayout* body)
{
    auto* line = paragraphLabel({});
    body->addWidget(line);
    return line;
}

void setLine(ElidedLabel* line, const QString& text, bool needsAttention)
{
    line->setText(text);
    line->setColor(needsAttention ? &UiColors::attention : &UiColors::secondaryText);
    line->setVisible(!text.isEmpty());
}

} // namespace

QString connectorSideWord(const QString& side)
{
    if (side == "left"_L1)
        return u"слева"_s;
    if (side == "right"_L1)
        return u"справа"_s;
    return side == "top"_L1 ? u"сверху"_s : side;
}

ConnectorChoiceDialog::ConnectorChoiceDialog(
    const QString& side, const QString& finishMode, const QList<ConnectorProfileOption>& options)
    : DialogOf<ConnectorChoice>({.title = u"Соединитель и новое изделие"_s, .width = 620})
{
    constexpr int textWidth = 620 - 2 * 24;
    const Options preferred = ofFinish(options, finishMode);
    const bool isPreferred =
        std::ranges::find(preferred, true, &ConnectorProfileOption::isSelectable) != preferred.end();
    choice_.option = usualOption(isPreferred ? preferred : options);
    options_ = ofFinish(options, choice_.option.finishMode);

    body()->addWidget(paragraphLabel(u"Сторона: "_s + connectorSideWord(side)));
    auto* profile = new DropdownField({.label = u"Соединительный профиль"_s});
    profile->setChoices(choicesOf(options_));
    profile->setCurrent(choice_.option.id);
    body()->addWidget(profile);
    price_ = addLine(body());
    reinforcement_ = addLine(body());
    problems_ = addLine(body());
    auto* seed = new SegmentedChoice({{.key = u"copy"_s, .text = u"Зеркальная копия"_s, .icon = u"flip"_s},
        {.key = u"fixed"_s, .text = u"Глухое"_s, .icon = u"crop_square"_s}});
    seed->setCurrent(u"copy"_s);
    body()->addWidget(seed);
    explanation_ = addLine(body());

    addCancelButton();
    add_ = addButton({.text = u"Добавить изделие"_s, .kind = ButtonKind::filled});
    connect(profile, &DropdownField::chosen, this, [this](const QString& id) {
        choice_.option = *std::ranges::find(options_, id, &ConnectorProfileOption::id);
        refresh();
    });
    connect(seed, &SegmentedChoice::chosen, this, [this](const QString& key) {
        choice_.seedMode = key == "fixed"_L1 ? AssemblyModuleSeedMode::fixed : AssemblyModuleSeedMode::mirroredCopy;
        refresh();
    });
    connect(add_, &QAbstractButton::clicked, this, [this] { closeWith(choice_); });
    refresh();
    // As high as its longer text, so that the button stays where it is.
    explanation_->setLook({.color = &UiColors::secondaryText, .lines = 0, .alignment = Qt::AlignLeft | Qt::AlignTop});
    explanation_->setMinimumHeight(explanation_->heightForWidth(textWidth));
}

void ConnectorChoiceDialog::refresh()
{
    const ConnectorProfileOption& option = choice_.option;
    const QString price =
        option.pricePerMeter ? u"%1 ₽/м"_s.arg(*option.pricePerMeter, 0, 'f', 2) : u"Цена не подтверждена"_s;
    setLine(price_, price + u" · зазор "_s + gapAndDepth(option), !option.pricePerMeter);
    setLine(reinforcement_, connectorReinforcementLabel(option), option.reinforcementStatus == "unconfirmed"_L1);
    QStringList problems = option.blockers + option.pricingIssues;
    for (QString& problem : problems)
        problem.prepend(u"• "_s);
    setLine(problems_, problems.join(u'\n'), true);
    setLine(explanation_,
        choice_.seedMode == AssemblyModuleSeedMode::fixed
            ? u"Создаётся глухая рама того же размера."_s
            : u"Копируются конструкция, заполнение и расширители; стороны открывания зеркально меняются."_s,
        false);
    add_->setEnabled(option.isSelectable);
}

ReplaceConnectorDialog::ReplaceConnectorDialog(
    const AssemblyConnection& connection, const QList<ConnectorProfileOption>& options)
    : DialogOf<ConnectorProfileOption>({.title = u"Заменить соединитель"_s, .width = 560}), options_(options),
      present_(nameOf(connection)), wanted_(optionInForce(connection, options)), option_(wanted_),
      finishMode_(option_ ? option_->finishMode : connection.finishMode),
      profile_(new DropdownField({.label = u"Профиль"_s})),
      finish_(new SegmentedChoice(
          {{.key = u"white"_s, .text = u"Белый"_s}, {.key = u"matching_frame"_s, .text = u"В цвет рамы"_s}}))
{
    body()->addWidget(profile_);
    facts_ = addLine(body());
    price_ = addLine(body());
    body()->addWidget(finish_);
    addCancelButton();
    apply_ = addButton({.text = u"Применить"_s, .kind = ButtonKind::filled});
    connect(profile_, &DropdownField::chosen, this, [this](const QString& id) {
        const Options offered = ofFinish(options_, finishMode_);
        wanted_ = option_ = *std::ranges::find(offered, id, &ConnectorProfileOption::id);
        refresh();
    });
    connect(finish_, &SegmentedChoice::chosen, this, &ReplaceConnectorDialog::chooseFinish);
    connect(apply_, &QAbstractButton::clicked, this, [this] { closeWith(*option_); });
    refresh();
}

void ReplaceConnectorDialog::chooseFinish(const QString& finishMode)
{
    finishMode_ = finishMode;
    option_ = wanted_ ? sameProfile(*wanted_, ofFinish(options_, finishMode)) : std::nullopt;
    refresh();
}

void ReplaceConnectorDialog::refresh()
{
    profile_->setChoices(choicesOf(ofFinish(options_, finishMode_)));
    profile_->setCurrent(option_ ? option_->id : QString());
    finish_->setCurrent(finishMode_);
    apply_->setEnabled(option_ && option_->isSelectable);
    if (!option_) {
        const QString name = wanted_ ? connectorDisplayName(*wanted_) : present_;
        setLine(facts_,
            name.isEmpty() ? u"Соединитель не выбран. Выберите профиль."_s
                           : u"Соединитель «%1»"_s.arg(name)
                    + (wanted_ ? u" в этом цвете не предлагается."_s : u" больше не предлагается."_s)
                    + u" Выберите другой профиль."_s,
            true);
        setLine(price_, {}, false);
        return;
    }
    setLine(facts_, u"Зазор "_s + gapAndDepth(*option_) + u" · "_s + connectorReinforcementLabel(*option_), false);
    setLine(price_, option_->isPriceConfirmed() ? QString() : u"Цена не подтверждена — КП будет заблокировано"_s, true);
}

ConnectorLengthDialog::ConnectorLengthDialog(const AssemblyConnection& connection, int lengthMm)
    : DialogOf<ConnectorEnds>({.title = u"Настроить длину"_s, .width = 460}), ends_{connection.startPolicy,
                                                                                  connection.endPolicy}
{
    const bool isAbove = connection.side == "top"_L1;
    body()->addWidget(paragraphLabel(u"Расчётная длина: %1 мм"_s.arg(lengthMm)));
    addEnd(isAbove ? u"Слева"_s : u"Сверху"_s, &ConnectorEnds::start);
    addEnd(isAbove ? u"Справа"_s : u"Снизу"_s, &ConnectorEnds::end);
    addCancelButton();
    Button* apply = addButton({.text = u"Применить"_s, .kind = ButtonKind::filled});
    connect(apply, &QAbstractButton::clicked, this, [this] { closeWith(ends_); });
}

DropdownField* ConnectorLengthDialog::addEnd(const QString& label, AssemblyPortPolicy ConnectorEnds::*end)
{
    using enum AssemblyPortPolicy;
    auto* field = new DropdownField({.label = label});
    field->setChoices({{u"frame"_s, labelOf(frameEdge)}, {u"mounting"_s, labelOf(mountingEdge)}});
    field->setCurrent(ends_.*end == frameEdge ? u"frame"_s : u"mounting"_s);
    connect(field, &DropdownField::chosen, this,
        [this, end](const QString& key) { ends_.*end = key == "frame"_L1 ? frameEdge : mountingEdge; });
    body()->addWidget(field);
    return field;
}
