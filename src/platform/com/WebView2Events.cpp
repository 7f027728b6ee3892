/*
 * Carries out what the event arguments can't answer with a stored value alone: objects handed to
 * the program, texts in memory that it can free, names of errors turned into status values, and a
 * posted JSON text turned into a plain one. The getters for objects build a new one on each call
 * and pass it out through GiveNew. Request, response and window features copy what they need and
 * so can outlive the arguments, while a deferral holds on to the arguments, because its Complete
 * has to reach their Decide.
 */
#include "platform/com/WebView2Events.h"

#include "platform/base/String.h"

namespace platform
{

namespace
{

// Errors of the browser by the beginning of their names, the longer ones first.
constexpr std::pair<std::string_view, COREWEBVIEW2_WEB_ERROR_STATUS> Errors[] = {
    {"net::ERR_ABORTED", COREWEBVIEW2_WEB_ERROR_STATUS_OPERATION_CANCELED},
    {"net::ERR_NAME_", COREWEBVIEW2_WEB_ERROR_STATUS_HOST_NAME_NOT_RESOLVED},
    {"net::ERR_CONNECTION_TIMED_OUT", COREWEBVIEW2_WEB_ERROR_STATUS_TIMEOUT},
    {"net::ERR_TIMED_OUT", COREWEBVIEW2_WEB_ERROR_STATUS_TIMEOUT},
    {"net::ERR_CONNECTION_ABORTED", COREWEBVIEW2_WEB_ERROR_STATUS_CONNECTION_ABORTED},
    {"net::ERR_CONNECTION_RESET", COREWEBVIEW2_WEB_ERROR_STATUS_CONNECTION_RESET},
    {"net::ERR_CONNECTION_", COREWEBVIEW2_WEB_ERROR_STATUS_CANNOT_CONNECT},
    {"net::ERR_ADDRESS_", COREWEBVIEW2_WEB_ERROR_STATUS_SERVER_UNREACHABLE},
    {"net::ERR_INTERNET_DISCONNECTED", COREWEBVIEW2_WEB_ERROR_STATUS_DISCONNECTED},
    {"net::ERR_TOO_MANY_REDIRECTS", COREWEBVIEW2_WEB_ERROR_STATUS_REDIRECT_FAILED},
    {"net::ERR_INVALID_HTTP_RESPONSE", COREWEBVIEW2_WEB_ERROR_STATUS_ERROR_HTTP_INVALID_SERVER_RESPONSE},
    {"net::ERR_EMPTY_RESPONSE", COREWEBVIEW2_WEB_ERROR_STATUS_ERROR_HTTP_INVALID_SERVER_RESPONSE},
    {"net::ERR_CERT_COMMON_NAME_INVALID", COREWEBVIEW2_WEB_ERROR_STATUS_CERTIFICATE_COMMON_NAME_IS_INCORRECT},
    {"net::ERR_CERT_DATE_INVALID", COREWEBVIEW2_WEB_ERROR_STATUS_CERTIFICATE_EXPIRED},
    {"net::ERR_CERT_REVOKED", COREWEBVIEW2_WEB_ERROR_STATUS_CERTIFICATE_REVOKED},
    {"net::ERR_BAD_SSL_CLIENT", COREWEBVIEW2_WEB_ERROR_STATUS_CLIENT_CERTIFICATE_CONTAINS_ERRORS},
    {"net::ERR_CERT_", COREWEBVIEW2_WEB_ERROR_STATUS_CERTIFICATE_IS_INVALID},
    {"net::", COREWEBVIEW2_WEB_ERROR_STATUS_UNEXPECTED_ERROR},
};

class Deferral final : public ComObject<ICoreWebView2Deferral>
{
public:
    explicit Deferral(NewWindowRequestedArgs* args) : m_args(args) {}

    HRESULT Complete() override
    {
        // Taking the pointer out first lets a second Complete do nothing but answer S_OK, so one
        // deferral calls Decide at most once. The local args keeps the object alive until Decide
        // has returned.
        if (auto args = std::exchange(m_args, nullptr))
            args->Decide();
        return S_OK;
    }

private:
    ComPtr<NewWindowRequestedArgs> m_args;
};

class WindowFeatures final : public ComObject<ICoreWebView2WindowFeatures>
{
public:
    explicit WindowFeatures(const host::WebWindowFeatures& features) : m_features(features) {}

    HRESULT get_HasPosition(BOOL* value) override { return Give(value, m_features.hasPosition); }
    HRESULT get_HasSize(BOOL* value) override { return Give(value, m_features.hasSize); }
    HRESULT get_Left(UINT* value) override { return Give(value, m_features.left); }
    HRESULT get_Top(UINT* value) override { return Give(value, m_features.top); }
    HRESULT get_Height(UINT* value) override { return Give(value, m_features.height); }
    HRESULT get_Width(UINT* value) override { return Give(value, m_features.width); }
    HRESULT get_ShouldDisplayMenuBar(BOOL* value) override { return Give(value, m_features.menuBar); }
    HRESULT get_ShouldDisplayStatus(BOOL* value) override { return Give(value, m_features.statusBar); }
    HRESULT get_ShouldDisplayToolbar(BOOL* value) override { return Give(value, m_features.toolBar); }
    HRESULT get_ShouldDisplayScrollBars(BOOL* value) override { return Give(value, m_features.scrollBars); }

private:
    host::WebWindowFeatures m_features;
};

class Request final : public ComObject<ICoreWebView2WebResourceRequest>
{
public:
    explicit Request(const host::WebNews& news) : m_address(news.address), m_method(news.method) {}

    HRESULT get_Uri(LPWSTR* uri) override { return GiveText(uri, m_address); }
    // The method is held as UTF-8, unlike the address, and so is converted on each call.
    HRESULT get_Method(LPWSTR* method) override { return GiveText(method, FromUtf8(m_method)); }

private:
    std::u16string m_address;
    std::string m_method;
};

class Response final : public ComObject<ICoreWebView2WebResourceResponseView>
{
public:
    Response(const host::WebNews& news, ResponseReceivedArgs::Content content)
        : m_status(news.status), m_reason(news.text), m_content(std::move(content))
    {
    }

    HRESULT get_StatusCode(int* status) override { return Give(status, m_status); }
    HRESULT get_ReasonPhrase(LPWSTR* reason) override { return GiveText(reason, m_reason); }
    HRESULT GetContent(ICoreWebView2WebResourceResponseViewGetContentCompletedHandler* handler) override
    {
        // Without a handler the body would have nowhere to go. Past this check the answer is S_OK,
        // whatever becomes of the body.
        if (!handler)
            return E_POINTER;
        m_content(handler);
        return S_OK;
    }

private:
    int m_status;
    std::u16string m_reason;
    ResponseReceivedArgs::Content m_content;
};

template <class Object, class Interface>
HRESULT GiveNew(Interface** target, Object* made)
{
    // Takes over the first reference of the new object before target is looked at, so that a null
    // target releases the object on return instead of losing it. Otherwise Detach passes that same
    // reference to the caller, with no AddRef in between.
    ComPtr<Object> object;
    object.Attach(made);
    if (!target)
        return E_POINTER;
    *target = object.Detach();
    return S_OK;
}

// The value of four hexadecimal digits; -1 when they aren't any.
int ReadCode(std::u16string_view digits)
{
    int code = 0;
    for (char16_t digit : digits) {
        // Setting bit 32 turns A to F into a to f, so E and e both give 14.
        int value = digit >= '0' && digit <= '9'                 ? digit - '0'
                    : (digit | 32) >= 'a' && (digit | 32) <= 'f' ? (digit | 32) - 'a' + 10
                                                                 : -1;
        if (value < 0)
            return -1;
        // For 00e9 the code goes 0, 0, 14 and then 14 * 16 + 9 = 233.
        code = code * 16 + value;
    }
    // The caller cuts its digits with substr, which gives fewer than four at the end of a text.
    // Without this test an empty view would pass as 0.
    return digits.size() == 4 ? code : -1;
}

}

HRESULT GiveText(LPWSTR* target, std::u16string_view text)
{
    // Refused before memory is taken. The block has room for the closing zero: abc needs (3 + 1) *
    // 2 = 8 bytes, and an empty text still gets 2.
    if (!target)
        return E_POINTER;
    *target = static_cast<LPWSTR>(CoTaskMemAlloc((text.size() + 1) * sizeof(WCHAR)));
    if (!*target)
        return E_OUTOFMEMORY;
    (*target)[text.copy(*target, text.size())] = 0;
    return S_OK;
}

COREWEBVIEW2_WEB_ERROR_STATUS WebErrorOf(std::string_view name)
{
    // The first fitting entry wins, so a single name has to stand above its family.
    // net::ERR_CONNECTION_RESET meets its own entry, net::ERR_CONNECTION_REFUSED falls to
    // CANNOT_CONNECT, and net::ERR_FAILED to the last entry. A name without net:: leaves the loop
    // and is UNKNOWN.
    for (const auto& [start, status] : Errors)
        if (name.starts_with(start))
            return status;
    return COREWEBVIEW2_WEB_ERROR_STATUS_UNKNOWN;
}

HRESULT WebMessageReceivedArgs::TryGetWebMessageAsString(LPWSTR* text)
{
    // A JSON value is a text just when it begins with a quote, so 12, null and {"a":1} are turned
    // away. The size is tested first because front needs a character.
    if (m_json.size() < 2 || m_json.front() != '"')
        return E_INVALIDARG;
    std::u16string plain;
    // Runs between the two quotes; for "" it doesn't run at all, and the result is an empty text
    // with S_OK.
    for (size_t i = 1; i + 1 < m_json.size(); ++i) {
        if (m_json[i] != '\\') {
            plain += m_json[i];
            continue;
        }
        char16_t escaped = m_json[++i];
        constexpr std::u16string_view Letters = u"bfnrt", Meanings = u"\b\f\n\r\t";
        if (escaped == 'u') {
            plain += char16_t(ReadCode(std::u16string_view(m_json).substr(i + 1, 4)));
            // Now i stands on the last digit, and the loop steps past it.
            i += 4;
        } else {
            // The two strings run in parallel: n is at 2 in Letters, and Meanings has the line
            // feed at 2. An escaped quote, backslash or slash isn't found and stands for itself.
            size_t letter = Letters.find(escaped);
            plain += letter == Letters.npos ? escaped : Meanings[letter];
        }
    }
    return GiveText(text, plain);
}

HRESULT NewWindowRequestedArgs::GetDeferral(ICoreWebView2Deferral** deferral)
{
    return GiveNew(deferral, new Deferral(this));
}

HRESULT NewWindowRequestedArgs::get_WindowFeatures(ICoreWebView2WindowFeatures** features)
{
    return GiveNew(features, new WindowFeatures(m_news.features));
}

HRESULT ResponseReceivedArgs::get_Request(ICoreWebView2WebResourceRequest** request)
{
    return GiveNew(request, new Request(m_news));
}

HRESULT ResponseReceivedArgs::get_Response(ICoreWebView2WebResourceResponseView** response)
{
    // The response gets its own copy of m_content, so its GetContent doesn't need the arguments
    // any more.
    return GiveNew(response, new Response(m_news, m_content));
}

}
