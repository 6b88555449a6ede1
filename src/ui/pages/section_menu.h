#pragma once

#include <QHash>
#include <QScrollArea>

class QBoxLayout;

struct SectionMenuEntry {
    QString key;
    QString icon;
    QString title;
    QString shortTitle = {}; // in a strip; the title when it is left out
    QString description = {};
    QString status = {}; // in place of the description: "12 из 14 доступны"
    bool needsAttention = false;

    bool operator==(const SectionMenuEntry&) const = default;
};

// The sections of a large form or page, one of them current: a column beside the content, or a strip above it. Its
// owner says which section is current; a press only tells.
//
//     menu_->setEntries(entries);
//     menu_->setCurrent(state_.section());
//     connect(menu_, &SectionMenu::chosen, &state_, &SettingsState::openSection);
class SectionMenu : public QScrollArea {
    Q_OBJECT

public:
    static constexpr int columnWidth = 292;

    // The tiles are named by it and their key: "profile-production-section-" gives "profile-production-section-frames".
    explicit SectionMenu(const QString& namePrefix, QWidget* parent = nullptr);

    void setEntries(const QList<SectionMenuEntry>& entries); // tiles of known keys stay
    void setCurrent(const QString& key); // scrolls to it when it is another one
    // With few entries a strip has room for their descriptions, too.
    void setStrip(bool isStrip, bool hasDescriptions = false);
    bool isStrip() const { return isStrip_; }
    void setSpaceAbove(int space); // that scrolls along

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;

signals:
    void chosen(const QString& key); // also the current one: a press beside a half-scrolled form

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;

private:
    class Tile;

    void showEntries();
    Tile* makeTile(const QString& key);
    void reveal(QWidget* tile);
    void step(QWidget* from, int by);

    QString namePrefix_;
    QBoxLayout* layout_;
    QList<SectionMenuEntry> entries_;
    QList<Tile*> tiles_;
    QString current_;
    bool isStrip_ = false;
    bool isCompact_ = false; // no descriptions
    int spaceAbove_ = 0;
};
