#pragma once

#include <QWidget>

#include <optional>

class ElidedLabel;
class NumberField;
class EditedDocument;
class SectionCard;
class SegmentedChoice;
class SwitchRow;
class TextField;
enum class DocumentType;
struct PrintOptions;

// The parts that a document may have, each behind a switch.
class PrintSections : public QWidget {
    Q_OBJECT

public:
    explicit PrintSections(EditedDocument& document, QWidget* parent = nullptr);

    void refresh();
    bool leadToProblem(); // that has to be mended before a document is made; false: there is none

private:
    void build(); // for the chosen document
    void addSwitch(SectionCard* section, const QString& text, bool PrintOptions::*part);
    void addDiscount(SectionCard* section);
    void addFooter(SectionCard* section);
    void addSketchMode(SectionCard* section);

    EditedDocument& document_;
    std::optional<DocumentType> documentType_;
    ElidedLabel* heading_;
    QWidget* cards_; // of the sections
    QList<std::pair<SwitchRow*, bool PrintOptions::*>> switches_;
    // Some documents only.
    SwitchRow* discount_ = nullptr;
    ElidedLabel* discountHint_ = nullptr;
    NumberField* percent_ = nullptr;
    TextField* footer_ = nullptr;
    SegmentedChoice* sketchMode_ = nullptr;
};
