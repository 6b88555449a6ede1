#include "ui/platform/announce.h"

#include <QApplication>
#include <QLibrary>
#include <qt_windows.h>
#include <QWidget>

#include <uiautomationcore.h>

namespace {

// By their numbers and as we call them: older headers do not name them, and older systems lack the second function.
constexpr int otherKind = 4, newestCounts = 3;
using HostOf = HRESULT(WINAPI*)(HWND window, IRawElementProviderSimple** host);
using Raise = HRESULT(WINAPI*)(IRawElementProviderSimple* source, int kind, int processing, BSTR text, BSTR subject);

QFunctionPointer functionOf(const char* name)
{
    return QLibrary::resolve(QStringLiteral("uiautomationcore"), name);
}

// What speaks: the window, as far as a reader asks. It lives as long as the program, so nobody counts.
class Speaker : public IRawElementProviderSimple {
public:
    HWND window = nullptr;

    HRESULT STDMETHODCALLTYPE QueryInterface(REFIID id, void** result) override
    {
        const bool isKnown = id == __uuidof(IUnknown) || id == __uuidof(IRawElementProviderSimple);
        *result = isKnown ? this : nullptr;
        return isKnown ? S_OK : E_NOINTERFACE;
    }
    ULONG STDMETHODCALLTYPE AddRef() override { return 1; }
    ULONG STDMETHODCALLTYPE Release() override { return 1; }

    HRESULT STDMETHODCALLTYPE get_ProviderOptions(ProviderOptions* options) override
    {
        *options = ProviderOptions(ProviderOptions_ServerSideProvider | ProviderOptions_UseComThreading);
        return S_OK;
    }
    HRESULT STDMETHODCALLTYPE GetPatternProvider(PATTERNID /*pattern*/, IUnknown** provider) override
    {
        *provider = nullptr;
        return S_OK;
    }
    HRESULT STDMETHODCALLTYPE GetPropertyValue(PROPERTYID /*property*/, VARIANT* value) override
    {
        value->vt = VT_EMPTY; // as the window has it
        return S_OK;
    }
    HRESULT STDMETHODCALLTYPE get_HostRawElementProvider(IRawElementProviderSimple** host) override
    {
        static const auto hostOf = reinterpret_cast<HostOf>(functionOf("UiaHostProviderFromHwnd"));
        return hostOf(window, host);
    }
};

} // namespace

void sayAloud(const QString& text)
{
    static const auto raise = reinterpret_cast<Raise>(functionOf("UiaRaiseNotificationEvent"));
    static Speaker speaker;
    const QWidget* window = QApplication::activeWindow();
    if (!raise || !window)
        return;
    speaker.window = reinterpret_cast<HWND>(window->winId());
    const BSTR words = SysAllocString(reinterpret_cast<const OLECHAR*>(text.utf16()));
    const BSTR subject = SysAllocString(L"rivton");
    raise(&speaker, otherKind, newestCounts, words, subject);
    SysFreeString(words);
    SysFreeString(subject);
}
