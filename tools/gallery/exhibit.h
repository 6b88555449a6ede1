#pragma once

#include <QList>
#include <QString>

#include <functional>

class QWidget;

// Something that the gallery shows. Write a file per subject, `<subject>_exhibits.cpp`, with lines such as
//
//     static const Exhibit buttons(u"buttons"_s, [] { return new ButtonsPage; });
//
// and it shows up by itself.
struct Exhibit {
    using Make = std::function<QWidget*()>;
    using Open = std::function<void(QWidget& page)>; // once the page can be seen: opens a dialog, a menu, a toast

    Exhibit(const QString& name, Make make, Open open = {});

    QString name;
    Make make;
    Open open;
};

QList<const Exhibit*>& allExhibits();
