#include "catalogs/settings_dialog/assigned_section.h"

#include "catalogs/settings_dialog/link_group_box.h"
#include "catalogs/settings_dialog/link_row.h"
#include "catalogs/settings_dialog/profile_section_menu.h"
#include "catalogs/settings_dialog/setting_field.h"
#include "ui/controls/segmented_choice.h"
#include "ui/display/detail_line.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/lists/lazy_rows.h"
#include "ui/pages/state_panel.h"

using namespace Qt::StringLiterals;

static const QString catalogView = u"catalog"_s, assignmentsView = u"assignments"_s;

static DetailLine* assignmentNote(const QString& icon, const QString& text = {})
{
    auto* note = new DetailLine(icon, text);
    note->setColor(&UiColors::secondaryText);
    return note;
}

AssignedSection::AssignedSection(ProfileSettingsState& state, ProfileProductionSection section)
    : ElementsSection(state, *roleOfSection(section)), section_(section),
      view_(
          setElementKey(new SegmentedChoice({{.key = catalogView, .text = u"Номенклатура"_s, .icon = u"inventory_2"_s},
                            {.key = assignmentsView, .text = u"Назначения"_s, .icon = u"account_tree"_s}}),
              u"profile-production-%1-view"_s.arg(profileSectionKey(section))))
{
    block()->addWidget(view_);
    block()->addWidget(buildCatalogPart());
    block()->addWidget(buildAssignmentsPart());
    connect(view_, &SegmentedChoice::chosen, this, [this](const QString& view) {
        using enum ProfileProductionCategoryView;
        this->state().selectView(section_, view == catalogView ? catalog : assignments);
    });
}

QWidget* AssignedSection::buildCatalogPart()
{
    ofCatalog_ = new QWidget;
    QVBoxLayout* column = columnIn(ofCatalog_, 12);
    if (isComponent()) {
        column->addWidget(assignmentNote(u"account_tree"_s,
            u"Соединители импоста выбираются в разделе «Импосты» для конкретного артикула. Здесь включается только "
            "доступная номенклатура."_s));
        return ofCatalog_;
    }
    column->addWidget(new ElidedLabel(u"Складская длина армирования"_s, {.weight = Weight::medium}));
    addNarrowField(column,
        setElementKey(new SettingField(state(), ProfileSetting::reinforcementStockLength, Digits::only,
                          {.label = u"Длина армирования"_s,
                              .hint = u"6000"_s,
                              .help = u"Используется в сборочной спецификации для раскроя армирования."_s,
                              .suffix = u"мм"_s}),
            u"profile-reinforcement-stock-length-field"_s));
    return ofCatalog_;
}

QWidget* AssignedSection::buildAssignmentsPart()
{
    ofAssignments_ = new QWidget;
    QVBoxLayout* column = columnIn(ofAssignments_, 0);
    column->addWidget(assignmentNote(u"account_tree"_s,
        u"Назначения %1 сгруппированы по профилю-источнику. Они действуют только когда включены и профиль, и "
        "назначаемый артикул."_s.arg(isComponent() ? u"комплектующих"_s : u"армирования"_s)));
    if (isComponent())
        column->addWidget(assignmentNote(u"info_outline"_s,
            u"Соединители импостов настраиваются непосредственно в разделе «Импосты», чтобы выбор относился к "
            "конкретному артикулу."_s));
    column->addWidget(hidden_ = assignmentNote(u"visibility_off"_s));
    return ofAssignments_;
}

void AssignedSection::refresh()
{
    const bool isCatalog = state().view(section_) == ProfileProductionCategoryView::catalog;
    view_->setCurrent(isCatalog ? catalogView : assignmentsView);
    setElementKey(
        rows(), u"profile-production-%1-%2"_s.arg(nameOf(role()), isCatalog ? u"content"_s : u"assignments-content"_s));
    ofCatalog_->setVisible(isCatalog);
    ofAssignments_->setVisible(!isCatalog);
    if (isCatalog)
        ElementsSection::refresh();
    else
        refreshAssignments();
}

LinkGroupBox* AssignedSection::buildAssignmentGroup(const LinkGroup& group, bool isOpen)
{
    auto* box = new LinkGroupBox(state());
    setElementKey(box, u"profile-link-source-%1-%2"_s.arg(nameOf(role()), group.source.id));
    box->setOpen(isOpen);
    return box;
}

void AssignedSection::refreshAssignments()
{
    using Role = ProfileSystemElementRole;
    const LinkAssignments assignments = isComponent()
        ? linkAssignments(state().settings(), ProfileElementLinkType::component, Role::mullion)
        : linkAssignments(state().settings(), ProfileElementLinkType::reinforcement);
    hidden_->setText(u"Скрыто назначений: %1. Их исходный профиль или номенклатура выключены для производства и в "
                     "подборе не участвуют."_s.arg(assignments.hiddenCount));
    hidden_->setVisible(assignments.hiddenCount > 0);

    const bool isOnly = assignments.groups.size() == 1;
    const auto make = [this, isOnly](const LinkGroup& group) { return buildAssignmentGroup(group, isOnly); };
    const StatePanelOptions allHidden{.icon = u"account_tree"_s,
        .title = u"Нет доступных назначений"_s,
        .text = u"Включите исходный профиль и нужные позиции номенклатуры, чтобы они стали доступны для назначения."_s};
    const StatePanelOptions none{.icon = u"account_tree"_s,
        .title = u"Нет назначений"_s,
        .text = u"В мастер-каталоге для этой категории нет связей."_s};
    showList({},
        rowsOf(assignments.groups, &LinkGroup::key, make,
            [](LinkGroupBox* box, const LinkGroup& group) { box->refresh(group); }),
        assignments.hiddenCount > 0 ? allHidden : none);
}

QWidget* AssignedSection::placeOf(const SettingsProblem& problem)
{
    if (problem.linkGroup.isEmpty())
        return ElementsSection::placeOf(problem);
    if (!rows()->row(problem.linkGroup))
        rows()->scrollTo(problem.linkGroup); // makes it
    if (auto* group = qobject_cast<LinkGroupBox*>(rows()->row(problem.linkGroup)))
        group->setOpen(true);
    return linkFieldIn(*this, problem);
}
