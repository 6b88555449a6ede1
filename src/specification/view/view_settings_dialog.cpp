/*
 * Lets the user switch interface blocks of the constructor on and off and answers the chosen
 * settings. The switches, the live sample and the reset button lead to change(), which stores the
 * new settings and writes them back to the switches and the sample, so these show the same state.
 * Nothing reaches the caller until the apply button closes the dialog with settings_. arrange()
 * sets list and sample side by side or one above the other, and runs again on resizing.
 */
#include "specification/view/view_settings_dialog.h"

#include "specification/view/constructor_live_sample.h"
#include "ui/controls/switch_row.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/layouts.h"

#include <QBoxLayout>
#include <QScrollArea>

using namespace Qt::StringLiterals;

static constexpr int listWidth = 360, wideBody = 780, sampleHeight = 260;

// The members are initialised in the order of their declaration: settings_ and switches_ come
// before list_, so buildSwitches() can already fill switches_ from the initialiser list. Moving
// switches_ below list_ in the class would break that.
ViewSettingsDialog::ViewSettingsDialog(const ConstructorViewSettings& settings)
    : DialogOf<ConstructorViewSettings>({.title = u"Настройка вида конструктора"_s,
        .subtitle = u"Выберите блоки интерфейса. Превью обновляется сразу."_s,
        .width = 1040,
        .isTall = true,
        .mostHeight = 720}),
      settings_(settings), place_(new QWidget), list_(buildSwitches()), sample_(new ConstructorLiveSample)
{
    auto* row = rowIn(place_, 0);
    auto* scroll = new QScrollArea;
    scroll->setWidgetResizable(true);
    scroll->setFrameShape(QFrame::NoFrame);
    scroll->setWidget(list_);
    scroll->viewport()->setAutoFillBackground(false);
    // setWidget() turns the automatic background of its widget on, so this has to come after it.
    list_->setAutoFillBackground(false);
    row->addWidget(scroll);
    row->addWidget(sample_, 1);
    setContent(place_);

    auto* reset = new Button({.text = u"По умолчанию"_s, .icon = u"restart_alt"_s, .kind = ButtonKind::text});
    addBesideButtons(setElementKey(reset, u"constructor-view-settings-reset-button"_s));
    addCancelButton();
    Button* apply = addButton({.text = u"Применить"_s, .icon = u"check"_s, .kind = ButtonKind::filled});
    setElementKey(apply, u"constructor-view-settings-apply-button"_s);
    // Default-made settings go through the same path as a press on a switch; the dialog stays open
    // and the reset still has to be applied.
    connect(reset, &QAbstractButton::clicked, this, [this] { change({}); });
    connect(apply, &QAbstractButton::clicked, this, [this] { closeWith(settings_); });
    connect(sample_, &ConstructorLiveSample::toggled, this,
        [this](PreviewBlockKind kind) { change(togglePreviewBlock(settings_, kind)); });
    // Brings the start values into the switches and the sample, so both must exist by now.
    // arrange() in turn needs the list to lie in the scroll area already.
    change(settings);
    arrange();
}

QWidget* ViewSettingsDialog::buildSwitches()
{
    auto* list = new QWidget;
    auto* column = columnIn(list, 4, {16, 16, 16, 16});
    const auto addHeading = [column](const QString& text) {
        auto* heading = new ElidedLabel(text, {.weight = Weight::bold, .color = &UiColors::accent});
        heading->setContentsMargins(12, 0, 12, 6);
        column->addWidget(heading);
    };
    addHeading(u"Рабочая область"_s);
    for (const PreviewBlock& block : previewBlocks()) {
        // The second heading goes in just before this block, so the order of previewBlocks()
        // decides what stands under which heading.
        if (block.kind == PreviewBlockKind::positionStatus) {
            column->addSpacing(14);
            addHeading(u"Состояние позиции"_s);
        }
        auto* row = new SwitchRow(
            {.text = block.title, .hint = block.hint, .icon = block.icon, .indent = block.isNested ? 18 : 0});
        column->addWidget(setElementKey(row, u"constructor-view-setting-"_s + block.id));
        // Listens to clicked, not toggled: setChecked() in change() emits toggled, which would
        // lead back into change(). The kind is captured by value because block is a reference that
        // ends with its turn of the loop.
        connect(row, &QAbstractButton::clicked, this,
            [this, kind = block.kind] { change(togglePreviewBlock(settings_, kind)); });
        switches_[block.kind] = row;
    }
    column->addStretch();
    return list;
}

// Overwrites the state of the switches, also of the one just pressed, so the settings decide what
// is shown. Relies on buildSwitches() having made a switch for each block of the same list: a
// missing key would give a null pointer here.
void ViewSettingsDialog::change(const ConstructorViewSettings& settings)
{
    settings_ = settings;
    for (const PreviewBlock& block : previewBlocks()) {
        switches_[block.kind]->setChecked(settings.*block.flag);
        switches_[block.kind]->setEnabled(isBlockAvailable(settings, block.kind));
    }
    sample_->show(settings);
}

// Beside each other where there is room, else the picture above the list.
void ViewSettingsDialog::arrange()
{
    const bool isWide = width() >= wideBody;
    auto* row = static_cast<QBoxLayout*>(place_->layout());
    // The list's parent is the viewport of the scroll area, and the parent of that is the scroll
    // area itself.
    QWidget* scroll = list_->parentWidget()->parentWidget();
    // The list was added first, so BottomToTop puts it below the sample.
    row->setDirection(isWide ? QBoxLayout::LeftToRight : QBoxLayout::BottomToTop);
    // Equal least and greatest widths fix the list at 360; at a dialog width of 1040 the sample
    // gets the rest. At 700, which is under 780, both limits are lifted and the sample is held to
    // 260 in height instead.
    scroll->setMinimumWidth(isWide ? listWidth : 0);
    scroll->setMaximumWidth(isWide ? listWidth : QWIDGETSIZE_MAX);
    sample_->setMaximumHeight(isWide ? QWIDGETSIZE_MAX : sampleHeight);
    sample_->setCompact(!isWide);
}

void ViewSettingsDialog::resizeEvent(QResizeEvent* event)
{
    DialogOf<ConstructorViewSettings>::resizeEvent(event);
    arrange();
}
