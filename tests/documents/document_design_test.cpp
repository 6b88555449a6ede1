#include "documents/design/document_design_requests.h"
#include "documents/design/document_design_screen.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"
#include "tests/support/signed_in_client.h"
#include "ui/controls/button.h"
#include "ui/display/elided_label.h"

#include <QBuffer>
#include <QImage>

#include <gtest/gtest.h>

namespace document_design_test {

using namespace Qt::StringLiterals;

namespace {

const QString path = u"/api/company/document-design"_s;
const QString owner = u"owner@rivton.test"_s;

QByteArray picture(QSize size)
{
    QImage image(size, QImage::Format_RGB32);
    image.fill(Qt::darkCyan);
    QByteArray png;
    QBuffer buffer(&png);
    buffer.open(QIODevice::WriteOnly);
    image.save(&buffer, "PNG");
    return png;
}

class DocumentDesignTest : public testing::Test {
protected:
    DocumentDesignTest()
    {
        QObject::connect(
            &state, &DocumentDesignState::told, &state, [this](const QString& text, bool) { told << text; });
        finished(state.loadDocumentDesign());
    }
    // A colleague saves these fields in the meantime.
    void saveElsewhere(const QJsonObject& fields)
    {
        const DocumentDesign now = finished(fetchDocumentDesign(colleague));
        QJsonObject body = documentDesignPayload(now);
        body.insert("expected_revision"_L1, now.revision);
        for (auto field = fields.begin(); field != fields.end(); ++field)
            body.insert(field.key(), *field);
        finished(saveDocumentDesign(colleague, body));
    }

    DemoService service;
    SignedInClient api{service, owner};
    SignedInClient colleague{service, owner};
    AnsweredDialogs dialogs;
    std::optional<PickedFile> picked;
    QList<DownloadedFile> opened;
    QStringList told;
    DocumentDesignState state{api, dialogs,
        {.pickLogo = [this] { return pick(picked); },
            .openPdf = [this](const DownloadedFile& file) { return note(opened, file); }}};

private:
    static Task<std::optional<PickedFile>> pick(std::optional<PickedFile> file) { co_return file; }
    static Task<bool> note(QList<DownloadedFile>& files, DownloadedFile file)
    {
        files.append(file);
        co_return true;
    }
};

} // namespace

TEST(DocumentDesign, readsWhatIsMalformedAsItsDefault)
{
    const DocumentDesign design = parseDocumentDesign(
        decodeJson(R"({"revision":"7","is_default":"true","template_code":"Accent","company_name":"  ","tagline":"  ",
            "phone":" 12 ","logo":"a.png","templates":[{"code":"new","name":"New"},{"code":"compact"}]})")
            .toObject());
    EXPECT_EQ(design.revision, 7);
    EXPECT_FALSE(design.isDefault);
    EXPECT_EQ(design.templateCode, u"Accent"_s);
    EXPECT_EQ(design.companyName, u"  "_s);
    EXPECT_EQ(design.tagline + u'|' + design.phone + u'|' + design.accentColor, u"|12|#2563EB"_s);
    EXPECT_FALSE(design.logo);
    EXPECT_EQ(design.templates.size(), 2);
    EXPECT_EQ(parseCompanyDocumentTemplate(design.templates.first().code), CompanyDocumentTemplate::standard);

    const QJsonObject body = documentDesignPayload(design);
    EXPECT_EQ(body.size(), 8);
    EXPECT_EQ(body.value("template_code"_L1), u"Accent"_s) << "one that this client doesn't know";
    EXPECT_TRUE(body.value("tagline"_L1).isNull());
    EXPECT_EQ(parseDocumentDesign({{u"revision"_s, u"seven"_s}}).revision, 0);
}

TEST(DocumentDesign, checksTheEmail)
{
    for (const QString& good : {u""_s, u"  "_s, u" a@b "_s})
        EXPECT_EQ(validateDesignEmail(good), QString()) << good.toStdString();
    for (const QString& bad : {u"a.b"_s, u"a @b"_s})
        EXPECT_EQ(validateDesignEmail(bad), u"Проверьте email"_s) << bad.toStdString();
}

TEST_F(DocumentDesignTest, aColleaguesFieldsStayAfterAConflict)
{
    state.setText(&DocumentDesign::phone, u"111"_s);
    state.choose(&DocumentDesign::accentColor, u"#7C3AED"_s);
    saveElsewhere({{u"phone"_s, u"222"_s}, {u"address"_s, u"Сызрань"_s}, {u"accent_color"_s, u"#BE123C"_s}});
    finished(state.saveDesign());
    ASSERT_TRUE(waitFor([&] { return !state.isLoading(); }));
    EXPECT_EQ(state.design().phone, u"111"_s);
    EXPECT_EQ(state.savedByColleague(&DocumentDesign::phone), u"222"_s);
    EXPECT_EQ(state.design().address, u"Сызрань"_s);
    EXPECT_EQ(state.savedByColleague(&DocumentDesign::accentColor), u"#BE123C"_s);
    EXPECT_TRUE(state.isDirty());

    state.choose(&DocumentDesign::accentColor, u"#BE123C"_s); // his
    finished(state.saveDesign());
    const DocumentDesign saved = finished(fetchDocumentDesign(colleague));
    EXPECT_EQ(saved.phone + u' ' + saved.address + u' ' + saved.accentColor, u"111 Сызрань #BE123C"_s);
    EXPECT_FALSE(state.isDirty());
}

TEST_F(DocumentDesignTest, whatIsTypedDuringASaveStays)
{
    state.setText(&DocumentDesign::phone, u" 1 "_s);
    const auto held = service.hold("PUT", path);
    const Task<> saving = state.saveDesign();
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    state.setText(&DocumentDesign::website, u"rivton.example"_s);
    held->letGo();
    finished(saving);
    EXPECT_EQ(state.design().phone, u"1"_s);
    EXPECT_EQ(state.design().website, u"rivton.example"_s);
    EXPECT_TRUE(state.isDirty());
    state.setText(&DocumentDesign::website, state.loadedDesign()->website);
    EXPECT_FALSE(state.isDirty());
}

TEST_F(DocumentDesignTest, anEmptyAnswerIsNoDesign)
{
    state.setText(&DocumentDesign::phone, u"1"_s);
    const DocumentDesign before = state.design();
    service.answer("PUT", path, {.status = 204});
    finished(state.saveDesign());
    EXPECT_EQ(state.design(), before);
    EXPECT_TRUE(state.isDirty());
}

TEST_F(DocumentDesignTest, aRefusedFieldIsNamedAsTheFormDoes)
{
    state.setText(&DocumentDesign::website, u"okna"_s);
    const QJsonObject reason{{u"loc"_s, QJsonArray{u"body"_s, u"website"_s}}, {u"msg"_s, u"invalid url"_s}};
    service.answer("PUT", path, 422, QJsonObject{{u"detail"_s, QJsonArray{reason}}});
    finished(state.saveDesign());
    EXPECT_TRUE(told.last().contains(u"«Сайт»"_s)) << qPrintable(told.last());
}

TEST_F(DocumentDesignTest, theStoredLogoIsShown)
{
    state.setText(&DocumentDesign::phone, u"111"_s);
    picked = PickedFile{picture({2400, 600}), u"Логотип.png"_s};
    finished(state.pickAndUploadLogo());
    EXPECT_EQ(state.loadedDesign()->logo, (DocumentLogo{1200, 300}));
    EXPECT_EQ(QImage::fromData(state.logoBytes()).size(), QSize(1200, 300));

    picked = PickedFile{"no picture", u"a.png"_s};
    finished(state.pickAndUploadLogo());
    EXPECT_EQ(told.last(), u"Логотип должен быть картинкой PNG или JPEG"_s);
    EXPECT_TRUE(state.loadedDesign()->logo);

    service.answer("GET", path + u"/logo"_s, 500, {}); // it has arrived all the same
    picked = PickedFile{picture({40, 40}), u"b.png"_s};
    finished(state.pickAndUploadLogo());
    EXPECT_EQ(told.last(), u"Логотип загружен"_s);

    finished(state.removeLogoFromDesign());
    EXPECT_FALSE(state.loadedDesign()->logo);
    EXPECT_EQ(state.design().phone, u"111"_s);
}

TEST_F(DocumentDesignTest, theDefaultReturnsOnlyWhenTheMemberIsSure)
{
    state.setText(&DocumentDesign::phone, u"111"_s);
    dialogs.answers << false << true;
    finished(state.resetDesignToDefault());
    EXPECT_FALSE(state.loadedDesign()->isDefault);
    finished(state.resetDesignToDefault());
    EXPECT_TRUE(state.loadedDesign()->isDefault);
    EXPECT_FALSE(state.isDirty());
    EXPECT_TRUE(state.logoBytes().isEmpty());
}

TEST_F(DocumentDesignTest, whatWasDoneIsNotToldAsFailedWhenTheAnswerIsLost)
{
    state.setText(&DocumentDesign::phone, u" 111 "_s);
    picked = PickedFile{picture({40, 40}), u"a.png"_s};
    dialogs.answers << true;
    const struct {
        QByteArray method;
        QString path;
        Task<> (DocumentDesignState::*act)();
        QString told;
    } cases[] = {
        {"PUT", path, &DocumentDesignState::saveDesign, u"Оформление документов сохранено"_s},
        {"POST", path + u"/logo"_s, &DocumentDesignState::pickAndUploadLogo, u"Логотип загружен"_s},
        {"DELETE", path + u"/logo"_s, &DocumentDesignState::removeLogoFromDesign,
            u"Логотип удалён из текущего оформления"_s},
        {"DELETE", path, &DocumentDesignState::resetDesignToDefault, u"Восстановлено оформление по умолчанию"_s},
    };
    for (const auto& [method, where, act, text] : cases) {
        service.breakOff(method, where);
        finished((state.*act)());
        EXPECT_EQ(told.last(), text);
        EXPECT_FALSE(state.isDirty());
    }
    state.setText(&DocumentDesign::phone, u"222"_s);
    service.answer("PUT", path, 502, {}); // this time nothing was done
    finished(state.saveDesign());
    EXPECT_NE(told.last(), u"Оформление документов сохранено"_s);
    EXPECT_TRUE(state.isDirty());
}

TEST_F(DocumentDesignTest, reloadingAsksBeforeWorkIsLost)
{
    state.setText(&DocumentDesign::phone, u"111"_s);
    saveElsewhere({{u"address"_s, u"Сызрань"_s}});
    dialogs.answers << false << true;
    finished(state.loadDocumentDesign());
    EXPECT_EQ(state.design().phone, u"111"_s);
    finished(state.loadDocumentDesign());
    EXPECT_FALSE(state.isDirty());
    EXPECT_EQ(state.design().address, u"Сызрань"_s);
    finished(state.loadDocumentDesign()); // nothing to lose
    EXPECT_EQ(dialogs.asked.size(), 2);
}

TEST_F(DocumentDesignTest, aLogoThatCannotBeHadLeavesTheRest)
{
    picked = PickedFile{picture({40, 40}), u"a.png"_s};
    finished(state.pickAndUploadLogo());
    service.answer("GET", path + u"/logo"_s, 404, {});
    finished(state.loadDocumentDesign());
    EXPECT_EQ(state.loadError(), QString());
    EXPECT_TRUE(state.loadedDesign()->logo);
    EXPECT_TRUE(state.logoBytes().isEmpty());
}

TEST_F(DocumentDesignTest, aPreviewSavesNothing)
{
    state.setText(&DocumentDesign::companyName, u"Новое имя"_s);
    finished(state.previewDesign());
    ASSERT_EQ(opened.size(), 1);
    EXPECT_EQ(opened.first().fileName, u"CommercialProposalPreview.pdf"_s);
    EXPECT_TRUE(state.isDirty());
    EXPECT_NE(finished(fetchDocumentDesign(colleague)).companyName, u"Новое имя"_s);
}

TEST(DocumentDesignScreen, savesWhatTheOwnerChanges)
{
    DemoService service;
    PageServices member(service, owner);
    TestWindow window(new DocumentDesignScreen(member), {1280, 1600});
    ASSERT_TRUE(shows(window, u"document-design-save"_s));
    const auto* save = dynamic_cast<const Button*>(findShown(window, u"document-design-save"_s));
    EXPECT_FALSE(save->isEnabled());
    for (const ElidedLabel* label : window.findChildren<ElidedLabel*>())
        EXPECT_FALSE(label->isVisible() && label->text().isEmpty()) << "a strip of nothing";

    type(window, u"Email"_s, u"wrong"_s);
    click(window, u"document-design-save"_s);
    EXPECT_TRUE(shows(window, u"Проверьте email"_s));
    EXPECT_TRUE(service.requests("PUT").isEmpty());

    type(window, u"Email"_s, u"a@b.example"_s);
    click(window, u"document-design-template-accent"_s);
    click(window, u"document-design-color-#7C3AED"_s);
    click(window, u"document-design-save"_s);
    EXPECT_TRUE(shows(window, u"Оформление документов сохранено"_s));
    const QJsonObject body = service.requests("PUT").last().json();
    EXPECT_EQ(textOf(body, u"email") + textOf(body, u"template_code") + textOf(body, u"accent_color"),
        u"a@b.exampleaccent#7C3AED"_s);
}

TEST(DocumentDesignScreen, isForOwnersOnly)
{
    DemoService service;
    PageServices member(service);
    TestWindow window(new DocumentDesignScreen(member));
    EXPECT_TRUE(shows(window, u"Оформление документов может менять только владелец компании."_s));
    EXPECT_TRUE(service.requests("GET", path).isEmpty());
}

} // namespace document_design_test
