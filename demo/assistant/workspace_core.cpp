#include "construction/position_body.h"
#include "demo/assistant/assistant.h"
#include "demo/assistant/workspace_answer.h"
#include "demo/checks/checks.h"
#include "demo/people/people.h"

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

namespace {

constexpr int mostMm = 3000; // of a window that can be made in one piece

// What people can type has no fractions, what they drag has.
void makeSizesWhole(QJsonObject& candidate)
{
    QJsonObject configuration = objectOf(candidate, u"configuration");
    for (const QString& size : {u"width"_s, u"height"_s}) {
        const double whole = std::round(numberOf(configuration, size));
        configuration.insert(size, whole);
        candidate.insert(size + u"_mm"_s, whole);
    }
    candidate.insert("configuration"_L1, configuration);
}

QJsonObject issueOf(const Finding& finding)
{
    static const QStringList severities{u"info"_s, u"warning"_s, u"warning"_s, u"error"_s};
    return {{u"code"_s, finding.code}, {u"severity"_s, severities[finding.weight]}, {u"message"_s, finding.text},
        {u"blocking"_s, finding.weight == Finding::blocked}, {u"related_role"_s, QJsonValue()}};
}

QList<Finding> findingsAbout(const DemoCatalogs& catalogs, const Construction& construction)
{
    QList<Finding> findings;
    if (std::max(construction.width, construction.height) > mostMm)
        findings.append({Finding::blocked, u"frame_too_large"_s,
            u"Сторона рамы длиннее %1 мм: разделите окно на части."_s.arg(mostMm)});
    return findings + findingsOf(catalogs, construction);
}

// The members with which every answer and every receipt about a draft begins.
QJsonObject scopeOf(const QJsonObject& question, const QString& version)
{
    QJsonObject scope{{u"contract_version"_s, version}};
    for (const auto key : {"conversation_id"_L1, "request_id"_L1, "production_id"_L1, "draft_id"_L1})
        scope.insert(key, question.value(key));
    return scope;
}

QJsonObject receiptOf(const QJsonObject& question, const QString& fingerprint)
{
    const QJsonObject tab = objectOf(objectOf(question, u"artifact_context"), u"correlation");
    QJsonObject receipt = scopeOf(question, u"1"_s);
    receipt.insert("tab_id"_L1, tab.value("tab_id"_L1));
    receipt.insert("workspace_generation"_L1, tab.value("workspace_generation"_L1));
    receipt.insert("candidate_fingerprint"_L1, fingerprint);
    return receipt;
}

DemoReply refusedState()
{
    return DemoReply::failure(409, u"Черновик уже изменился"_s, u"workspace_state_changed"_s);
}

QString projectionOf(const DemoWorkspace& workspace)
{
    return demoFingerprint(QJsonArray{workspace.fingerprint, workspace.readiness});
}

DemoReply replaceWorkspace(const DemoCatalogs& catalogs, const QJsonObject& question)
{
    const QJsonObject context = objectOf(question, u"artifact_context"), state = objectOf(context, u"active_state");
    const QString base = textOf(question, u"base_fingerprint");
    if (base.isEmpty()
        || (base != textOf(state, u"state_fingerprint") && base != textOf(state, u"workspace_fingerprint")))
        return refusedState();
    const DemoWorkspace workspace = demoWorkspace(catalogs, objectOf(question, u"replacement"));
    const QString readiness = textOf(workspace.readiness, u"status"), projection = projectionOf(workspace);
    const Construction& construction = workspace.construction;

    QJsonObject receipt = receiptOf(question, workspace.fingerprint);
    receipt.insert("base_fingerprint"_L1, base);
    receipt.insert("projection_fingerprint"_L1, projection);
    receipt.insert("outcome"_L1, workspace.fingerprint == base ? u"unchanged"_s : u"applied"_s);
    receipt.insert("message"_L1, u"Рабочий черновик проверен Core и не сохранён."_s);

    const QJsonObject summary{{u"width_mm"_s, construction.width}, {u"height_mm"_s, construction.height},
        {u"construction_type"_s, constructionTypeCode(construction)},
        {u"profile_label"_s, construction.profileSnapshot ? construction.profileSnapshot->label : QJsonValue()},
        {u"glass_label"_s, textOrNull(demoGlassWords(construction))},
        {u"opening_count"_s, std::ranges::count_if(demoSashes(construction), &DemoSash::opens)}};

    QJsonObject answer = scopeOf(question, u"1"_s);
    answer.insert("origin"_L1,
        demoWorkspaceOrigin(context, demoFingerprint(QJsonArray{textOf(question, u"draft_id"), workspace.fingerprint}),
            workspace.fingerprint));
    answer.insert("candidate"_L1, workspace.candidate);
    answer.insert("candidate_fingerprint"_L1, workspace.fingerprint);
    answer.insert("projection_fingerprint"_L1, projection);
    answer.insert("resolved_schema_version"_L1, u"5"_s);
    answer.insert("resolved_builder_version"_L1, u"demo-1"_s);
    answer.insert("resolved_status"_L1, readiness == "review"_L1 ? u"needs_review"_s : readiness);
    answer.insert("readiness"_L1, workspace.readiness);
    answer.insert("summary"_L1, summary);
    answer.insert("issues"_L1, workspace.issues);
    answer.insert("applied_receipt"_L1, receipt);
    return {.json = answer};
}

DemoReply readWorkspace(const DemoCatalogs& catalogs, const DemoRequest& request)
{
    const QJsonObject question = request.json(), context = objectOf(question, u"artifact_context");
    const QString base = textOf(question, u"base_fingerprint");
    const DemoWorkspace workspace = demoWorkspace(catalogs, objectOf(question, u"replacement"));
    if (workspace.fingerprint != textOf(question, u"candidate_fingerprint")
        || base != textOf(objectOf(context, u"active_state"), u"state_fingerprint"))
        return refusedState();
    const DemoWorkspaceAnswer said = answerAboutWorkspace({.catalogs = catalogs,
        .workspace = workspace,
        .productionId = textOf(question, u"production_id"),
        .seesPurchasePrices = mayReadFinance(*request.member),
        .text = textOf(question, u"question_text")});

    const QString projection = projectionOf(workspace);
    QJsonObject receipt = receiptOf(question, workspace.fingerprint), answer = scopeOf(question, u"2"_s);
    receipt.insert("technical_projection_fingerprint"_L1, projection);
    for (QJsonObject* both : {&receipt, &answer}) {
        both->insert("outcome"_L1, said.outcome);
        both->insert("message"_L1, said.message);
    }
    answer.insert("origin"_L1, demoWorkspaceOrigin(context, base, workspace.fingerprint));
    answer.insert("question_kind"_L1, said.kind);
    answer.insert("summary"_L1, said.summary);
    answer.insert("hardware_bom"_L1, said.hardware);
    answer.insert("material_costs"_L1, said.materialCosts);
    answer.insert("provenance"_L1,
        QJsonObject{{u"source"_s, u"transient_core_workspace"_s}, {u"candidate_fingerprint"_s, workspace.fingerprint},
            {u"technical_projection_fingerprint"_s, projection}, {u"resolved_schema_version"_s, u"5"_s},
            {u"resolved_builder_version"_s, u"demo-1"_s}});
    answer.insert("receipt"_L1, receipt);
    return {.json = answer};
}

} // namespace

DemoWorkspace demoWorkspace(const DemoCatalogs& catalogs, const QJsonObject& replacement)
{
    DemoWorkspace workspace;
    workspace.candidate = replacement;
    makeSizesWhole(workspace.candidate);
    workspace.fingerprint = demoFingerprint(workspace.candidate); // clients send it back without the next member
    workspace.construction = Construction::fromJson(objectOf(workspace.candidate, u"configuration"));
    workspace.candidate.insert("construction_type"_L1, constructionTypeCode(workspace.construction));

    QJsonArray reasons;
    Finding::Weight heaviest = Finding::information;
    for (const Finding& finding : findingsAbout(catalogs, workspace.construction)) {
        heaviest = std::max(heaviest, finding.weight);
        workspace.issues.append(issueOf(finding));
        if (finding.weight != Finding::information)
            reasons.append(issueOf(finding));
    }
    const bool isBlocked = heaviest == Finding::blocked;
    workspace.readiness = {{u"status"_s,
                               isBlocked                             ? u"blocked"_s
                                   : heaviest > Finding::information ? u"review"_s
                                                                     : u"ready"_s},
        {u"topology_kind"_s, constructionTypeCode(workspace.construction)}, {u"supported_topology"_s, true},
        {u"production_sizing_ready"_s, !isBlocked}, {u"canonical_inputs_consistent"_s, true}, {u"reasons"_s, reasons}};
    return workspace;
}

QJsonObject demoWorkspaceOrigin(const QJsonObject& context, const QString& stateFingerprint, const QString& workspace)
{
    QJsonObject origin = demoOrigin(context, {}), state = objectOf(origin, u"state");
    state.insert("state_fingerprint"_L1, stateFingerprint);
    state.insert("workspace_fingerprint"_L1, workspace);
    origin.insert("state"_L1, state);
    return origin;
}

void addWorkspaceCore(DemoService& service)
{
    service.on("POST", u"/api/ai/product-drafts/workspace/replace"_s, [&service](const DemoRequest& request) {
        return replaceWorkspace(service.data<DemoCatalogs>(), request.json());
    });
    service.on("POST", u"/api/ai/product-drafts/workspace/read"_s,
        [&service](const DemoRequest& request) { return readWorkspace(service.data<DemoCatalogs>(), request); });
}
