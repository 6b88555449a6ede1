#include "specification/statics/statics_settings_dialog.h"

#include "core/replaced_words.h"
#include "order_data/order_errors.h"
#include "order_data/order_requests.h"
#include "order_data/statics_settings.h"
#include "specification/statics/statics_texts.h"
#include "ui/controls/choice_card.h"
#include "ui/controls/note_box.h"
#include "ui/controls/switch_row.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/display/status_chip.h"
#include "ui/element_key.h"
#include "ui/fields/dropdown_field.h"
#include "ui/fields/number_field.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

namespace {

QList<Choice> terrainChoices()
{
    QList<Choice> choices;
    for (const QString& category : {u"A"_s, u"B"_s, u"C"_s})
        choices.append({category, terrainCategoryText(category)});
    choices.append({u"unknown"_s, u"Не знаю — использовать консервативную категорию A"_s});
    return choices;
}

QList<Choice> regionChoices(const QMap<QString, double>& options)
{
    QList<Choice> choices;
    for (const QString& region : windRegions())
        choices.append({region,
            u"Район "_s + region
                + (options.contains(region) ? u" · w0 = %1 кПа"_s.arg(windPressureText(options.value(region)))
                                            : QString())});
    return choices;
}

QWidget* methodologyTile(const QString& title, const QString& text, bool isChosen)
{
    auto* tile = new ChoiceCard(ChoiceMark::check);
    tile->setClickable(false); // there is nothing to choose yet
    tile->setChosen(isChosen);
    tile->setEnabled(isChosen);
    auto* column = columnIn(tile, 2);
    column->addWidget(new ElidedLabel(title, {.weight = Weight::bold, .lines = 2}));
    auto* row = addRow(column, 4);
    if (!isChosen)
        row->addWidget(new IconView(u"lock_outline"_s, 14));
    row->addWidget(noteLabel(text), 1);
    column->addStretch();
    return tile;
}

const FieldLabels labelsOfForm{{u"enabled"_s, u"Статика для заказа"_s},
    {u"wind_region_override"_s, u"Выбор района вручную"_s}, {u"wind_region"_s, u"Ветровой район"_s},
    {u"installation_height_m"_s, u"Высота установки окна, м"_s}, {u"terrain_category"_s, u"Тип местности"_s}};

QString wordsOf(const QList<ReplacedValue>& theirs)
{
    QHash<QString, QString> terrains;
    for (const Choice& choice : terrainChoices())
        terrains.insert(choice.key, choice.text);
    return replacedTexts(theirs, labelsOfForm, {{u"terrain_category"_s, terrains}}).join(u'\n');
}

QString refusalText(const ApiException& failure)
{
    if (isOrderRevisionConflict(failure))
        return u"Заказ только что изменён другим сотрудником. Сохраните ещё раз."_s; // which reads it anew
    const QString notSaved = u"Не удалось сохранить настройки статики"_s;
    return failure.hasServersWords ? notSaved + u". Ошибка %1: %2"_s.arg(failure.statusCode).arg(failure.message)
                                   : notSaved + u": "_s + failureText(failure);
}

} // namespace

StaticsSettingsDialog::StaticsSettingsDialog(
    ApiClient& api, const QString& orderId, const QJsonObject& settings, const QString& address)
    : DialogOf({.title = u"Настройки статики"_s, .width = 600, .gap = 16, .closesOutside = false}), api_(api),
      orderId_(orderId), settings_(settings), address_(staticsAddress(address, settings)),
      form_(initStaticsSettingsForm(settings)), colleagues_(*this)
{
    addObject();
    enabled_ = new SwitchRow({.text = u"Включить статику для заказа"_s,
        .hint = u"Проверка рекомендательная и не блокирует сохранение позиции."_s});
    body()->addWidget(setElementKey(enabled_, u"statics-enabled-switch"_s));
    addMethodology();
    addInputs();
    body()->addWidget(new NoteBox(
        {.text = u"Режим контроля: только предупреждать. Статика не блокирует сохранение или передачу позиции."_s,
            .tone = NoteTone::attention}));
    body()->addWidget(setElementKey(noteLabel(staticsDisclaimer()), u"statics-required-disclaimer"_s));

    addCancelButton();
    Button* save = addButton({.text = u"Сохранить"_s, .kind = ButtonKind::filled});
    connect(setElementKey(save, u"statics-save-settings"_s), &Button::clicked, this,
        &StaticsSettingsDialog::saveStaticsSettings);
    connect(enabled_, &SwitchRow::clicked, this, [this](bool isOn) {
        form_.isEnabled = isOn;
        refresh();
    });
    refresh();
}

bool StaticsSettingsDialog::hasUnsavedWork() const
{
    return DialogOf::hasUnsavedWork() || form_.body() != initStaticsSettingsForm(settings_).body();
}

void StaticsSettingsDialog::addObject()
{
    auto* row = addRow(body(), 12);
    row->addWidget(new IconView(u"place"_s), 0, Qt::AlignTop);
    auto* texts = addColumn(row, 2, 1);
    texts->addWidget(new ElidedLabel(u"Объект заказа"_s, {.weight = Weight::bold}));
    texts->addWidget(paragraphLabel(address_));
}

void StaticsSettingsDialog::addMethodology()
{
    auto* column = addColumn(body(), 8);
    column->addWidget(headingLabel(u"Методика"_s));
    auto* tiles = addRow(column, 8);
    tiles->addWidget(
        setElementKey(methodologyTile(u"По каталогу системодателя"_s, u"Выбрано для предварительного расчёта"_s, true),
            u"statics-methodology-catalog"_s),
        1);
    tiles->addWidget(
        setElementKey(methodologyTile(u"По ГОСТ/СП"_s, u"В разработке"_s, false), u"statics-methodology-gost-sp"_s), 1);
}

void StaticsSettingsDialog::addLocation(QVBoxLayout* column)
{
    auto* head = addRow(column, 8);
    head->addWidget(new ElidedLabel(u"Местоположение и ветровой район"_s, {.weight = Weight::bold, .lines = 2}), 1);
    source_ = new StatusChip;
    head->addWidget(source_);
    column->addWidget(paragraphLabel(address_));
    resolution_ = new ElidedLabel({}, {.weight = Weight::bold, .lines = 0});
    column->addWidget(setElementKey(resolution_, u"statics-wind-resolution-summary"_s));
    if (isTrue(settings_, u"location_stale") || isTrue(settings_, u"recalculation_required"))
        column->addWidget(
            new NoteBox({.text = u"Местоположение или исходные данные изменились. Требуется повторный расчёт."_s,
                .tone = NoteTone::attention}));
    if (const QString source = windSourceLine(settings_); !source.isEmpty())
        column->addWidget(noteLabel(source));

    manual_ =
        new SwitchRow({.text = u"Выбрать район вручную"_s, .hint = u"Ручной выбор будет сохранён как override."_s});
    column->addWidget(setElementKey(manual_, u"statics-wind-manual-override"_s));
    region_ = new DropdownField({.label = u"Ветровой район — ручной override"_s, .hint = u"Выберите район"_s});
    region_->setChoices(regionChoices(windRegionOptions(settings_)));
    column->addWidget(setElementKey(region_, u"statics-wind-region"_s));
    connect(manual_, &SwitchRow::clicked, this, [this](bool isOn) {
        form_.isManual = isOn;
        refresh();
    });
    connect(region_, &DropdownField::chosen, this, [this](const QString& region) {
        form_.windRegion = region;
        region_->setError({});
        refresh();
    });
}

void StaticsSettingsDialog::addInputs()
{
    inputs_ = new QWidget;
    auto* column = columnIn(inputs_, 12);
    body()->addWidget(inputs_);
    column->addWidget(headingLabel(u"Исходные данные"_s));
    auto* location = new Card;
    addLocation(columnIn(location, 8));
    column->addWidget(location);

    height_ = new NumberField(Digits::withDecimals,
        {.label = u"Высота установки окна, м"_s,
            .help = u"Укажите фактическую или проектную отметку. Значение должно быть подтверждено пользователем."_s});
    height_->setText(form_.heightText);
    column->addWidget(setElementKey(height_, u"statics-installation-height"_s));
    terrain_ = new DropdownField({.label = u"Тип местности"_s, .hint = u"Выберите тип местности"_s});
    terrain_->setChoices(terrainChoices());
    column->addWidget(setElementKey(terrain_, u"statics-terrain-category"_s));
    connect(height_, &TextField::edited, this, [this](const QString& text) {
        form_.heightText = text;
        height_->setError({});
    });
    connect(terrain_, &DropdownField::chosen, this, [this](const QString& category) {
        form_.terrainCategory = category;
        terrain_->setError({});
        refresh();
    });
}

void StaticsSettingsDialog::refresh()
{
    setError({});
    enabled_->setChecked(form_.isEnabled);
    inputs_->setVisible(form_.isEnabled);
    manual_->setChecked(form_.isManual);
    region_->setVisible(form_.isManual);
    region_->setCurrent(form_.windRegion);
    terrain_->setCurrent(form_.terrainCategory);

    using enum WindResolutionView::Tone;
    const UiColors& colors = colorsOf(this);
    const WindResolutionView wind = windResolutionOf(form_, settings_);
    const QColor color = wind.tone == found ? StaticsColors::passes
        : wind.tone == manual               ? StaticsColors::nearLimit
        : wind.tone == open                 ? colors.error
                                            : colors.main;
    resolution_->setText(wind.summary);
    resolution_->setColor(legible(color, colors));
    source_->set({.text = wind.source, .color = color, .isPill = true});
}

// The messages stand under the fields.
bool StaticsSettingsDialog::validate()
{
    const QString heightError = installationHeightError(form_.heightText);
    const bool needsRegion = form_.isManual && form_.windRegion.isEmpty();
    const bool needsTerrain = form_.terrainCategory.isEmpty();
    height_->setError(heightError);
    region_->setError(needsRegion ? u"Выберите ветровой район."_s : QString());
    terrain_->setError(needsTerrain ? u"Выберите тип местности или вариант «Не знаю»."_s : QString());
    if (form_.isLocationOpen())
        setError(u"Нужно уточнить местоположение или выбрать ветровой район вручную."_s);
    return heightError.isEmpty() && !needsRegion && !needsTerrain && !form_.isLocationOpen();
}

Task<> StaticsSettingsDialog::saveStaticsSettings()
{
    if (isBusy())
        co_return;
    setError({});
    if (form_.isEnabled && !validate())
        co_return;
    setBusy(true);
    QString error;
    std::optional<QJsonObject> saved;
    try {
        saved = co_await sendForm();
    } catch (const ApiException& failure) {
        error = refusalText(failure.naming(labelsOfForm));
    } catch (const std::exception&) {
        error = u"Не удалось сохранить настройки статики. Проверьте данные и повторите попытку."_s;
    }
    setBusy(false);
    if (saved)
        closeWith(*saved);
    else
        setError(error);
}

// What a colleague has set meanwhile stays where the member changed nothing.
Task<std::optional<QJsonObject>> StaticsSettingsDialog::sendForm()
{
    const auto formOf = [](const QJsonObject& settings) { return initStaticsSettingsForm(settings).body(); };
    // The revision first: no later one may be named than is read.
    const std::optional<int> revision = readRevision(co_await fetchOrder(api_, orderId_));
    const QJsonObject now = formOf(co_await fetchStaticsSettings(api_, orderId_));
    const MergedChanges merged =
        mergedChanges({.opened = formOf(settings_), .mine = form_.body(), .now = now, .told = told_});
    if (!merged.replaced.isEmpty()) {
        told_ += merged.replaced;
        colleagues_.showNew(wordsOf(merged.replaced));
        co_return std::nullopt;
    }
    co_return co_await saveOrderStaticsSettings(api_, orderId_, merged.document, revision);
}

QFuture<std::optional<QJsonObject>> openStaticsSettingsDialog(
    QWidget& page, ApiClient& api, const QString& orderId, const QJsonObject& settings, const QString& address)
{
    return openDialog(page, new StaticsSettingsDialog(api, orderId, settings, address));
}
