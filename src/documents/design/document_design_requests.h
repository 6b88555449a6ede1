#pragma once

#include "api/api_client.h"
#include "documents/design/document_design.h"

// The design of the signed-in member's company. Every write names the revision that it replaces; 409 says that a
// colleague was faster.
Task<DocumentDesign> fetchDocumentDesign(ApiClient& api);
Task<DocumentDesign> saveDocumentDesign(ApiClient& api, QJsonObject body); // `expected_revision` stands in the body
Task<DocumentDesign> resetDocumentDesign(ApiClient& api, int expectedRevision); // answers the default one
// An offer in a design that is not saved yet.
Task<DownloadedFile> previewDocumentDesign(ApiClient& api, QJsonObject body);

Task<QByteArray> fetchDocumentLogo(ApiClient& api); // a picture, as the server has cleaned it
Task<DocumentDesign> uploadDocumentLogo(ApiClient& api, QByteArray bytes, int expectedRevision, QString fileName);
Task<DocumentDesign> deleteDocumentLogo(ApiClient& api, int expectedRevision);
