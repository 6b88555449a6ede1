/*
 * Runs the gallery: it collects the registered exhibits, then either opens a window to browse them
 * or saves a PNG of each one per theme. Exhibit constructors fill the list behind allExhibits()
 * before main runs, and main filters and sorts a copy of it. Browsing and saving follow the same
 * path: make the page, put it into an OverlayHost, and call the opener once the window is up. The
 * exit code is 1 if a picture could not be written.
 */
#include "tools/gallery/exhibit.h"
#include "ui/client_application.h"
#include "ui/overlays/overlay_host.h"
#include "ui/theme/fonts.h"
#include "ui/theme/style.h"
#include "ui/theme/theme.h"

#include <QCommandLineParser>
#include <QDir>
#include <QElapsedTimer>
#include <QHBoxLayout>
#include <QListWidget>
#include <QSettings>
#include <QTemporaryDir>
#include <QTextStream>

#include <algorithm>

using namespace Qt::StringLiterals;

// Stores its own address, so an exhibit must not be a temporary or be moved after construction.
Exhibit::Exhibit(const QString& title, Make making, Open opening)
    : name(title), make(std::move(making)), open(std::move(opening))
{
    allExhibits() << this;
}

// The list is a local static because exhibits in several source files register during static
// initialization, whose order across files is not fixed. It is created on the first call,
// whichever file comes first.
QList<const Exhibit*>& allExhibits()
{
    static QList<const Exhibit*> all;
    return all;
}

// Keeps handling events while the time passes; a plain sleep would stop painting, timers and
// animations.
static void wait(int milliseconds)
{
    QElapsedTimer time;
    time.start();
    while (time.elapsed() < milliseconds)
        QCoreApplication::processEvents(QEventLoop::AllEvents, 10);
}

// The name and theme index form the file name, such as "menu-dense-3.png", so two exhibits of the
// same name would overwrite each other's picture.
static bool save(const Exhibit& exhibit, ThemeController& theme, QSize size, const QString& folder)
{
    OverlayHost window(theme);
    QWidget* page = exhibit.make();
    window.setPage(page);
    window.resize(size);
    window.show();
    window.activateWindow();
    // Lets the window be shown and laid out first, as openers read the page's height, map
    // positions and set focus.
    wait(50);
    if (exhibit.open)
        exhibit.open(*page);
    wait(400); // until everything has appeared
    const QString file = QDir(folder).filePath(u"%1-%2.png"_s.arg(exhibit.name).arg(theme.themeIndex()));
    const bool isSaved = window.grab().save(file);
    QTextStream(stdout) << (isSaved ? file : u"cannot write "_s + file) << Qt::endl;
    return isSaved;
}

// A window to look around in: exhibits and themes at the left.
class Browser : public QWidget {
public:
    Browser(ThemeController& theme, const QList<const Exhibit*>& exhibits) : theme_(theme), exhibits_(exhibits)
    {
        auto* row = new QHBoxLayout(this);
        auto* lists = new QVBoxLayout;
        row->addLayout(lists);
        row->addWidget(place_, 1);
        auto* names = new QListWidget;
        for (const Exhibit* exhibit : exhibits)
            names->addItem(exhibit->name);
        auto* themes = new QListWidget;
        themes->addItems(themeNames());
        for (QListWidget* list : {names, themes}) {
            list->setFixedWidth(180);
            lists->addWidget(list);
        }
        themes->setFixedHeight(130);
        connect(themes, &QListWidget::currentRowChanged, &theme, &ThemeController::selectTheme);
        connect(names, &QListWidget::currentRowChanged, this, &Browser::show);
        // Comes after the connect above, so that this call shows the first exhibit. It relies on a
        // list that is not empty, which main checks.
        names->setCurrentRow(0);
        resize(1480, 900);
    }

private:
    // The index is a list row and also a position in exhibits_, as the names were added in that
    // order. The previous host is deleted before the next page is made.
    void show(int index)
    {
        delete host_;
        host_ = new OverlayHost(theme_);
        QWidget* page = exhibits_[index]->make();
        host_->setPage(page);
        row_->addWidget(host_);
        // The opener is queued because the first call comes from the constructor, before the
        // window is visible. With page as the context, the call is dropped if the page is deleted
        // first.
        if (exhibits_[index]->open)
            QMetaObject::invokeMethod(
                page, [=, this] { exhibits_[index]->open(*page); }, Qt::QueuedConnection);
    }

    ThemeController& theme_;
    QList<const Exhibit*> exhibits_;
    QWidget* place_ = new QWidget;
    // Uses place_, so it has to stay declared after it.
    QHBoxLayout* row_ = new QHBoxLayout(place_);
    OverlayHost* host_ = nullptr;
};

int main(int argc, char** argv)
{
    // The platform is picked when the application object is created, before the parser can run, so
    // the arguments are searched by hand. A value already set in the environment wins.
    if (std::any_of(argv, argv + argc, [](const char* word) { return QByteArrayView(word) == "--save"; })
        && qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    const ClientApplication application(argc, argv);
    QApplication::setStyle(new AppStyle);
    loadFonts();

    QCommandLineParser words;
    words.setApplicationDescription(u"Shows every control, and saves pictures of them."_s);
    words.addHelpOption();
    words.addOptions({{u"save"_s, u"Save pictures into this folder."_s, u"folder"_s},
        {u"theme"_s, u"One theme, 0 to 4; otherwise all."_s, u"number"_s},
        {u"only"_s, u"Exhibits whose name contains this."_s, u"name"_s},
        {u"size"_s, u"Size of the window."_s, u"size"_s, u"1280x800"_s}});
    words.process(application);

    // Settings go into a temporary folder, so a run leaves the user's own preferences alone. The
    // folder is declared first and thus removed last, after theme and preferences are gone.
    const QTemporaryDir folder;
    QSettings preferences(folder.filePath(u"preferences.ini"_s), QSettings::IniFormat);
    ThemeController theme(preferences);
    theme.selectTheme(words.value(u"theme"_s).toInt());
    QList<const Exhibit*> exhibits = allExhibits();
    // Works on a copy, so the registry keeps its full list. With --only menu, "menu" and
    // "menu-dense" stay and "hint" goes.
    exhibits.removeIf([&](const Exhibit* exhibit) { return !exhibit->name.contains(words.value(u"only"_s)); });
    std::ranges::sort(exhibits, {}, &Exhibit::name);
    if (exhibits.isEmpty())
        qFatal("There is no such exhibit.");

    if (!words.isSet(u"save"_s)) {
        Browser browser(theme, exhibits);
        // Browser::show(int) hides the inherited show(), so the base class has to be named.
        browser.QWidget::show();
        return QApplication::exec();
    }
    // "1280x800" splits into 1280 and 800; a missing part reads as 0.
    const QStringList size = words.value(u"size"_s).split(u'x');
    QDir().mkpath(words.value(u"save"_s));
    bool areSaved = true;
    // With --theme 2, indexes 0 and 1 are skipped, 2 is saved and the loop ends. A failed picture
    // does not stop the rest, since &= still calls save.
    for (int index = 0; index < themeNames().size(); ++index) {
        if (words.isSet(u"theme"_s) && index != theme.themeIndex())
            continue;
        theme.selectTheme(index);
        for (const Exhibit* exhibit : exhibits)
            areSaved &= save(*exhibit, theme, {size.value(0).toInt(), size.value(1).toInt()}, words.value(u"save"_s));
        if (words.isSet(u"theme"_s))
            break;
    }
    return areSaved ? 0 : 1;
}
