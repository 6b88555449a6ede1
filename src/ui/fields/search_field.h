#pragma once

#include "ui/fields/text_field.h"

#include <QTimer>

#include <chrono>

// Tells a search after a pause in typing, and at once when it is cleared or Enter is pressed. `edited` comes with each
// key, for those who drop the answer under way. Ctrl+F leads here from anywhere on the page or in the dialog, and Down
// from here into what was found.
class SearchField : public TextField {
    Q_OBJECT

public:
    static inline std::chrono::milliseconds pause{350}; // tests shorten it

    explicit SearchField(const QString& hint, int limit = 200, QWidget* parent = nullptr);

    bool holdsTypedText() const override { return false; } // nothing that anybody would miss
    void clear();
    void setClearHint(const QString& hint); // "Очистить" unless it is told otherwise
    // By whoever shows the results. The first time after a search their number is said aloud.
    void tellFound(qint64 count, bool hasMore = false);

signals:
    void searched(const QString& text);

protected:
    void keyPressEvent(QKeyEvent* event) override;

private:
    void searchNow();

    QTimer timer_;
    bool isAwaited_ = false; // the number of results
    IconButton* clear_;
};
