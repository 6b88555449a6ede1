#include "assistant/voice/voice_input_panel.h"

#include "ui/display/busy_ring.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/display/spoken_label.h"
#include "ui/element_key.h"
#include "ui/fields/text_field.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"
#include "ui/overlays/overlay_layer.h"
#include "ui/pages/centred_layout.h"
#include "ui/platform/announce.h"
#include "ui/theme/animate.h"

#include <QPainter>
#include <QPlainTextEdit>

using namespace Qt::StringLiterals;

namespace {

constexpr int longestTranscript = 2000; // as in the field for messages

// The former state fades away over the next one.
class FormerPart : public QWidget {
public:
    explicit FormerPart(QWidget* former) : QWidget(former->parentWidget()), picture_(former->size())
    {
        picture_.fill(colorsOf(former).surface);
        former->render(&picture_, {}, {}, DrawChildren);
        setAttribute(Qt::WA_TransparentForMouseEvents);
        setGeometry(former->geometry());
        show();
        animate(this, 160, [this](qreal share) {
            shown_ = 1 - share;
            update();
            if (share >= 1)
                deleteLater();
        });
    }

protected:
    void paintEvent(QPaintEvent* /*event*/) override
    {
        QPainter painter(this);
        painter.setOpacity(shown_);
        painter.drawPixmap(0, 0, picture_);
    }

private:
    QPixmap picture_;
    qreal shown_ = 1;
};

// Aligned to the end; in a narrow window they wrap.
void addEndingButtons(QVBoxLayout* column, const QList<Button*>& buttons)
{
    auto* row = new QWidget;
    auto* line = new FlowLayout(row, {.alignment = Qt::AlignRight});
    for (Button* button : buttons)
        line->addWidget(button);
    column->addSpacing(8);
    column->addWidget(row);
}

struct CardText {
    QString icon, title, body;
    QColor UiColors::*iconColor = &UiColors::secondaryText;
};

// An icon, what it is about, and what can be done.
class VoiceInputCard : public QWidget {
public:
    VoiceInputCard(const CardText& text, const QList<Button*>& actions)
    {
        auto* column = columnIn(this, 8);
        column->addWidget(new IconView(text.icon, 40, text.iconColor), 0, Qt::AlignHCenter);
        column->addSpacing(4);
        column->addWidget(new ElidedLabel(
            text.title, {.size = 16, .weight = Weight::bold, .lines = 0, .alignment = Qt::AlignHCenter}));
        column->addWidget(
            new ElidedLabel(text.body, {.color = &UiColors::secondaryText, .lines = 0, .alignment = Qt::AlignHCenter}));
        addEndingButtons(column, actions);
        setSpokenLabel(this, text.title + u". "_s + text.body, QAccessible::Grouping);
    }
};

QWidget* buildWaiting(const QString& text)
{
    auto* waiting = new QWidget;
    auto* row = rowIn(waiting, 12, {0, 24, 0, 24});
    row->addStretch(1);
    row->addWidget(new BusyRing(22));
    row->addWidget(new ElidedLabel(text));
    row->addStretch(1);
    setSpokenLabel(waiting, text, QAccessible::Grouping);
    return waiting;
}

} // namespace

VoiceInputPanel::VoiceInputPanel(SpeechToTextProvider& provider)
    : DialogOf({.hasCross = false}), provider_(&provider), capture_(provider), stage_(new QWidget)
{
    constexpr int mostWidth = 680;
    setSpokenLabel(this, u"Голосовой ввод"_s, QAccessible::Dialog);
    auto* frame = new QWidget;
    auto* centre = new CentredLayout(frame, mostWidth);
    centre->addWidget(stage_);
    columnIn(stage_, 0);
    body()->setContentsMargins(24, 24, 24, 0);
    body()->addWidget(frame);
    connect(&capture_, &VoiceCapture::changed, this, [this] { refresh(); });
    refresh();
}

bool VoiceInputPanel::hasUnsavedWork() const
{
    return capture_.state() == VoiceCaptureState::review && !capture_.transcript().trimmed().isEmpty();
}

void VoiceInputPanel::refresh()
{
    if (shown_ != capture_.state())
        showPart();
    if (heard_)
        heard_->setText(capture_.transcript().isEmpty() ? u"Говорите…"_s : capture_.transcript());
}

void VoiceInputPanel::showPart()
{
    shown_ = capture_.state();
    heard_ = nullptr;
    QWidget* former = part_;
    part_ = buildPart();
    if (former && !isMotionReduced())
        new FormerPart(former);
    delete former;
    stage_->layout()->addWidget(part_);
    part_->lower();
    if (firstFocus_)
        firstFocus_->setFocus(Qt::OtherFocusReason);
    else if (OverlayLayer* layer = OverlayLayer::of(this))
        layer->setFocus(); // Escape works on
    announce(part_->accessibleName());
}

QWidget* VoiceInputPanel::buildPart()
{
    switch (capture_.state()) {
    case VoiceCaptureState::ready:
        return setElementKey(buildReadyCard(), u"ai-voice-ready"_s);
    case VoiceCaptureState::requestingPermission:
        return setElementKey(buildWaiting(u"Запрашиваем доступ к микрофону…"_s), u"ai-voice-requesting-permission"_s);
    case VoiceCaptureState::listening:
        return setElementKey(buildListening(), u"ai-voice-listening"_s);
    case VoiceCaptureState::processing:
        return setElementKey(buildWaiting(u"Распознаём речь…"_s), u"ai-voice-processing"_s);
    case VoiceCaptureState::review:
        return setElementKey(buildReview(), u"ai-voice-preview"_s);
    case VoiceCaptureState::error:
        return setElementKey(buildErrorCard(), u"ai-voice-error"_s);
    case VoiceCaptureState::unavailable:
        break;
    }
    return setElementKey(buildUnavailableCard(), u"ai-voice-unavailable"_s);
}

Button* VoiceInputPanel::closeButton(const QString& text, ButtonKind kind)
{
    auto* button = new Button({.text = text, .kind = kind});
    connect(button, &Button::clicked, this, &Dialog::cancel);
    return button;
}

// Enter presses it.
Button* VoiceInputPanel::mainButton(Button* button)
{
    setMainButton(button);
    firstFocus_ = button;
    return button;
}

QWidget* VoiceInputPanel::buildReadyCard()
{
    auto* start = new Button({.text = u"Начать запись"_s, .icon = u"mic"_s, .kind = ButtonKind::filled});
    connect(start, &Button::clicked, this, [this] { capture_.startVoiceCapture(); });
    return new VoiceInputCard({.icon = u"mic"_s,
                                  .title = u"Голосовой ввод"_s,
                                  .body = u"Запись начнётся только после нажатия кнопки. Rivton не хранит аудио; "
                                          u"распознавание может выполняться сервисом браузера, ОС или подключённого "
                                          u"STT provider."_s,
                                  .iconColor = &UiColors::main},
        {closeButton(u"Отмена"_s), mainButton(setElementKey(start, u"ai-voice-start"_s))});
}

QWidget* VoiceInputPanel::buildListening()
{
    auto* listening = new QWidget;
    auto* column = columnIn(listening, 12);
    auto* row = addRow(column, 8);
    row->addWidget(new IconView(u"fiber_manual_record"_s, 18, &UiColors::error));
    row->addWidget(new ElidedLabel(u"Идёт запись"_s, {.weight = Weight::bold}), 1);
    heard_ = setElementKey(new ElidedLabel({}, {.lines = 0}), u"ai-voice-partial-transcript"_s);
    column->addWidget(heard_);
    auto* stop = new Button({.text = u"Стоп"_s, .icon = u"stop"_s, .kind = ButtonKind::filled});
    connect(stop, &Button::clicked, this, [this] { capture_.stopVoiceCapture(); });
    addEndingButtons(column,
        {setElementKey(closeButton(u"Отмена"_s), u"ai-voice-cancel"_s),
            mainButton(setElementKey(stop, u"ai-voice-stop"_s))});
    setSpokenLabel(listening, u"Идёт запись. Для завершения нажмите Стоп."_s, QAccessible::Grouping);
    return listening;
}

QWidget* VoiceInputPanel::buildReview()
{
    auto* review = new QWidget;
    auto* column = columnIn(review, 8);
    column->addWidget(new ElidedLabel(u"Проверьте распознанный текст"_s, {.size = 16, .weight = Weight::bold}));
    column->addWidget(new ElidedLabel(
        u"Текст можно исправить. Автоматической отправки нет."_s, {.color = &UiColors::secondaryText, .lines = 0}));
    column->addSpacing(4);
    auto* text = setElementKey(
        new TextField({.limit = longestTranscript, .leastLines = 3, .mostLines = 7}), u"ai-voice-transcript"_s);
    text->setText(capture_.transcript());
    if (auto* editor = qobject_cast<QPlainTextEdit*>(text->editor()))
        editor->moveCursor(QTextCursor::End);
    text->editor()->setAccessibleName(u"Распознанный текст"_s);
    connect(text, &TextField::edited, &capture_, &VoiceCapture::setTranscript);
    column->addWidget(text);
    auto* send = new Button({.text = u"Отправить текст"_s, .icon = u"send"_s, .kind = ButtonKind::filled});
    connect(send, &Button::clicked, this, [this] { sendVoiceTranscript(); });
    addEndingButtons(column, {closeButton(u"Отмена"_s), mainButton(setElementKey(send, u"ai-voice-send"_s))});
    firstFocus_ = text->editor();
    return review;
}

QWidget* VoiceInputPanel::buildErrorCard()
{
    const SpeechToTextFailureCode code = capture_.failureCode();
    return new VoiceInputCard(
        {.icon = u"error_outline"_s,
            .title = voiceFailureTitle(code),
            .body = voiceFailureHint(code, provider_ ? provider_->unavailableMessage() : QString()),
            .iconColor = &UiColors::error},
        {mainButton(closeButton(u"Закрыть"_s))});
}

QWidget* VoiceInputPanel::buildUnavailableCard()
{
    return new VoiceInputCard(
        {.icon = u"mic_off"_s,
            .title = u"Голосовой ввод пока не подключён"_s,
            .body = provider_->unavailableMessage() + u" Текстовый диалог и карточки внимания продолжают работать."_s},
        {mainButton(closeButton(u"Понятно"_s, ButtonKind::tonal))});
}

void VoiceInputPanel::sendVoiceTranscript()
{
    const QString text = capture_.transcript().trimmed();
    if (!text.isEmpty())
        closeWith(text);
}
