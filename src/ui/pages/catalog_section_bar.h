#pragma once

#include "ui/sideways_row.h"

class Navigation;
class SegmentedChoice;

enum class CatalogSection { profileSystems, hardware, doorHardware, glass, installationMaterials, decorativeBars };

// The switch between the catalogs, on top of each of them: segments, or a row of buttons where there is little room.
class CatalogSectionBar : public SidewaysRow {
    Q_OBJECT

public:
    static constexpr int leastWideWidth = 760;

    CatalogSectionBar(Navigation& navigation, CatalogSection current);

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    SegmentedChoice* buildSegments(Navigation& navigation);
    QWidget* buildButtons(Navigation& navigation);
    void scrollCurrentSectionIntoView();

    CatalogSection current_;
    QWidget* currentButton_ = nullptr;
    SegmentedChoice* segments_;
    QWidget* buttons_;
};
