#pragma once

#include <QPixmap>
#include <QString>

// One of several things that can be chosen: in a drop-down, among segments or tabs, in a list.
struct Choice {
    QString key;
    QString text;
    QString detail = {}; // a second, muted line
    QString icon = {};
    QPixmap picture = {}; // in place of the icon, as a logo
    QPixmap pictureAfter = {};
    QString hint = {};
    QString elementKey = {}; // the element's fixed name
    int count = -1; // a number beside the text; -1: none
    bool isEnabled = true;
};
