#include "installations/settings/external_installer_form.h"

#include "core/json.h"
#include "ui/controls/switch_row.h"
#include "ui/fields/text_field.h"

#include <QVBoxLayout>

using namespace Qt::StringLiterals;

QJsonObject externalInstallerToJson(const QJsonObject& installer)
{
    const auto text = [&](QStringView key) { return textOrNull(trimmedTextOf(installer, key)); };
    return {{u"display_name"_s, trimmedTextOf(installer, u"display_name")}, {u"phone"_s, text(u"phone")},
        {u"organization"_s, text(u"organization")}, {u"notes"_s, text(u"notes")},
        {u"is_active"_s, boolOf(installer, u"is_active", true)}};
}

ExternalInstallerForm::ExternalInstallerForm(const QJsonObject& installer, Send send)
    : RecordDialog({.title = installer.isEmpty() ? u"Новый внешний монтажник"_s : u"Внешний монтажник"_s,
                       .width = 488,
                       .closesOutside = false},
        std::move(send), u"Не удалось сохранить монтажника"_s),
      opened_(externalInstallerToJson(installer)), name_(new TextField({.label = u"Имя или бригада"_s})),
      organization_(new TextField({.label = u"Организация"_s})), phone_(new TextField({.label = u"Телефон"_s})),
      notes_(new TextField({.label = u"Комментарий"_s, .leastLines = 2, .mostLines = 4})),
      isActive_(new SwitchRow({.text = u"Активен"_s}))
{
    const std::pair<TextField*, QStringView> fields[]{
        {name_, u"display_name"}, {organization_, u"organization"}, {phone_, u"phone"}, {notes_, u"notes"}};
    for (const auto& [field, key] : fields) {
        field->setText(textOf(opened_, key));
        body()->addWidget(field);
    }
    isActive_->setChecked(isTrue(opened_, u"is_active"));
    body()->addWidget(isActive_);
    addCancelButton();
    save_ = addButton({.text = u"Сохранить"_s, .kind = ButtonKind::filled});
    connect(save_, &Button::clicked, this, [this] { submitRecord(typed()); });
    connect(name_, &TextField::changed, this, &ExternalInstallerForm::refresh);
    refresh();
    name_->editor()->setFocus();
}

void ExternalInstallerForm::refresh()
{
    const bool hasName = !name_->text().trimmed().isEmpty();
    name_->setHelp(hasName ? QString() : u"Укажите имя или название бригады"_s);
    save_->setEnabled(hasName);
}

QJsonObject ExternalInstallerForm::typed() const
{
    return externalInstallerToJson({{u"display_name"_s, name_->text()}, {u"organization"_s, organization_->text()},
        {u"phone"_s, phone_->text()}, {u"notes"_s, notes_->text()}, {u"is_active"_s, isActive_->isChecked()}});
}
