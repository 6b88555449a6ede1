#include "catalogs/profiles/element_drawing.h"

#include "catalogs/profiles/companion_tool.h"
#include "catalogs/profiles/element_description.h"
#include "ui/dialogs/dialog.h"
#include "ui/display/elided_label.h"
#include "ui/display/picture_box.h"
#include "ui/display/picture_viewer.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

static const QString drawingTitle = u"Чертёж профиля"_s;

ElementDrawing::ElementDrawing(QWidget* parent)
    : QWidget(parent), title_(new ElidedLabel(drawingTitle, {.size = 12, .color = &UiColors::secondaryText})),
      hint_(new ElidedLabel({}, {.size = 11, .color = &UiColors::secondaryText, .lines = 2})),
      section_(new PictureBox({.radius = 8, .padding = 10, .iconSize = 32, .textSize = 13}))
{
    auto* column = columnIn(this, 4);
    column->addWidget(title_);
    column->addWidget(section_, 1);
    column->addWidget(hint_);
    connect(section_, &PictureBox::clicked, this, &ElementDrawing::openingWanted);
    connect(section_, &PictureBox::unreadable, this, &ElementDrawing::refresh);
}

void ElementDrawing::show(const ProfileCatalogElement& element)
{
    section_->set(
        {.picture = element.drawingDataUrl, .icon = u"image_not_supported"_s, .title = u"Чертёж отсутствует"_s});
    refresh();
}

void ElementDrawing::refresh()
{
    section_->setClickable(section_->hasPicture());
    section_->setAccessibleName(section_->hasPicture() ? drawingTitle : u"Чертёж отсутствует"_s);
    hint_->setText(section_->hasPicture() ? u"Нажмите, чтобы увеличить"_s
                                          : u"Добавление и замена чертежей выполняются через "_s + companionToolName);
}

void ElementDrawing::setExplained(bool isExplained)
{
    constexpr int height = 240;
    title_->setVisible(isExplained);
    hint_->setVisible(isExplained);
    section_->setMinimumHeight(isExplained ? height : 0);
    section_->setMaximumHeight(isExplained ? height : QWIDGETSIZE_MAX);
}

void openDrawingViewer(QWidget& opener, const ProfileCatalogElement& element)
{
    auto* viewer = new PictureViewer(element.drawingDataUrl);
    viewer->setAccessibleName(drawingTitle);
    auto* content = new QWidget;
    QVBoxLayout* column = columnIn(content, 8, {24, 0, 24, 24});
    column->addWidget(new ElidedLabel(drawingTitle, {.color = &UiColors::secondaryText}));
    column->addWidget(viewer, 1);
    if (!element.drawingFileName.trimmed().isEmpty())
        column->addWidget(noteLabel(element.drawingFileName));

    const QSize window = opener.window()->size();
    auto* dialog = new Dialog({.title = elementCardTitle(element),
        .width = std::clamp(window.width() * 80 / 100, 540, 1120),
        .isTall = true,
        .mostHeight = std::clamp(window.height() * 82 / 100, 460, 920)});
    dialog->setContent(content);
    showDialog(opener, dialog);
}
