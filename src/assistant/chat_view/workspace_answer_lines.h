#pragma once

#include "assistant/contracts/workspace_read.h"

struct WorkspaceAnswerLine {
    QString text;
    bool isHeading = false;
};

// What the answer to a question about a draft lists below its summary: elements, prices or hardware, as was asked.
QList<WorkspaceAnswerLine> workspaceAnswerLines(const AiWorkspaceReadResponse& answer);
