#pragma once

#include <QWidget>

class GrowingTextEdit;
class IconButton;
class SpeechToTextProvider;
class VoiceInputButton;

struct ComposerState {
    QString text; // as the tab in front keeps it
    bool canChat = false;
    bool isBusy = false;
    bool isProductMode = false; // the text is meant for a draft
    bool isCompact = false; // fewer lines
};

// The field for a message, with what starts from there. Enter sends, Shift+Enter begins a new line.
class MessageComposer : public QWidget {
    Q_OBJECT

public:
    explicit MessageComposer(SpeechToTextProvider& speech, QWidget* parent = nullptr);

    void refresh(const ComposerState& state);
    void focusInput();
    void typeText(const QString& text); // what came while the focus was elsewhere

signals:
    void typed(const QString& text);
    void sent(const QString& text); // trimmed, never empty
    void newProductWanted();
    void chatWanted(); // back from the draft
    void pageTurned(bool isBack); // through the conversation, without leaving the field

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void send();
    void sendSpoken(const QString& text);
    void refreshSending();

    ComposerState state_;
    QWidget* productBar_;
    GrowingTextEdit* input_;
    IconButton *product_, *send_;
    VoiceInputButton* voice_;
};
