#include "core/ZynDpiMetrics.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"

namespace
{

constexpr int BoldWeight = 700;

// A device context of the screen for the length of a scope.
class ScreenDC
{
public:
    ~ScreenDC() { ReleaseDC(nullptr, m_hdc); }
    operator HDC() const { return m_hdc; }

private:
    HDC m_hdc = GetDC(nullptr);
};

void SetFace(LOGFONT& lf, LPCWSTR faceText)
{
    std::u16string_view face = std::u16string_view(faceText).substr(0, LF_FACESIZE - 1);
    *std::copy(face.begin(), face.end(), lf.lfFaceName) = 0;
}

// Asks for the one family: a list of all would read every font file at the program's start.
bool IsInstalled(HDC hdc, LPCWSTR face)
{
    bool found = false;
    auto stop = [](const LOGFONT*, const TEXTMETRIC*, DWORD, LPARAM lParam) {
        *reinterpret_cast<bool*>(lParam) = true;
        return 0;
    };
    EnumFontFamiliesW(hdc, face, stop, LPARAM(&found));
    return found;
}

// One that stays as it is isn't made anew: windows may have it.
void Create(CFont& font, const LOGFONT& lf)
{
    LOGFONT old{};
    if (font.GetSafeHandle() && font.GetLogFont(&old) && std::memcmp(&old, &lf, sizeof lf) == 0)
        return;
    font.DeleteObject();
    font.CreateFontIndirect(&lf);
}

// The font at another height, which keeps its sign.
LOGFONT WithHeight(LOGFONT lf, double height)
{
    lf.lfHeight = lf.lfHeight < 0 ? -LONG(height) : LONG(height);
    return lf;
}

LOGFONT WithWeight(LOGFONT lf, int weight)
{
    lf.lfWeight = weight;
    return lf;
}

LOGFONT Underlined(LOGFONT lf)
{
    lf.lfUnderline = TRUE;
    return lf;
}

}

CZynDpiMetrics::CZynDpiMetrics(int dpi) : m_nDpi(dpi)
{
    CZynDpiMetrics::UpdateFonts();
    CZynDpiMetrics::UpdateIconSizes();
}

CZynDpiMetrics::~CZynDpiMetrics()
{
    ReleaseCursors();
    ReleaseIcons();
}

BOOL CZynDpiMetrics::GetNonClientMetrics(NONCLIENTMETRICS& ncm) const
{
    ncm = {};
    ncm.cbSize = sizeof ncm;
    if (!SystemParametersInfoW(SPI_GETNONCLIENTMETRICS, sizeof ncm, &ncm, 0))
        return FALSE;
    if (m_nDpi == m_nSystemDpi || m_nDpi == 0 || m_nSystemDpi == 0)
        return TRUE;
    for (int* size : {&ncm.iBorderWidth, &ncm.iScrollWidth, &ncm.iScrollHeight, &ncm.iCaptionWidth, &ncm.iCaptionHeight,
                      &ncm.iSmCaptionWidth, &ncm.iSmCaptionHeight, &ncm.iMenuWidth, &ncm.iMenuHeight})
        *size = MulDiv(*size, m_nDpi, m_nSystemDpi);
    for (LOGFONT* plf :
         {&ncm.lfCaptionFont, &ncm.lfSmCaptionFont, &ncm.lfMenuFont, &ncm.lfStatusFont, &ncm.lfMessageFont}) {
        plf->lfHeight = MulDiv(plf->lfHeight, m_nDpi, m_nSystemDpi);
        plf->lfWidth = MulDiv(plf->lfWidth, m_nDpi, m_nSystemDpi);
    }
    return TRUE;
}

void CZynDpiMetrics::TellMainWindow(UINT message, LPARAM lParam)
{
    const CWinThread* thread = m_bTellWindows ? AfxGetThread() : nullptr;
    if (HWND hwnd = thread ? AfxGetSafeHwnd(thread->m_pMainWnd) : nullptr)
        SendMessageW(hwnd, message, 0, lParam);
}

void CZynDpiMetrics::UpdateFonts()
{
    ScreenDC dc;
    m_nSystemDpi = GetDeviceCaps(dc, LOGPIXELSX);
    if (m_nDpi == 0 || !CZynSystemInfo::IsPerMonitorDpiAwareV2())
        m_nDpi = m_nSystemDpi;
    m_dScale = m_nDpi / 96.0;
    // A few pixels more aren't worth blurred pictures.
    if (m_dScale > 1.0 && m_dScale < 1.1)
        m_dScale = 1.0;
    TellMainWindow(ZYLM_ONSETRIBBONIMAGESCALE, LPARAM(&m_dScale));
    ReleaseCursors();
    ReleaseIcons();

    NONCLIENTMETRICS ncm;
    GetNonClientMetrics(ncm);
    const LOGFONT& lfMenu = ncm.lfMenuFont;
    LOGFONT lf{};
    lf.lfHeight = lfMenu.lfHeight;
    lf.lfWeight = lfMenu.lfWeight;
    lf.lfItalic = lfMenu.lfItalic;
    lf.lfCharSet = BYTE(GetTextCharsetInfo(dc, nullptr, 0));
    SetFace(lf, lfMenu.lfFaceName);
    constexpr int SymbolCharset = 2; // below it the Western ones
    if (!CZynSystemInfo::IsChineseLocale() && lfMenu.lfCharSet <= SymbolCharset) {
        int height = std::abs(lfMenu.lfHeight);
        lf = WithHeight(lf, height > 12 ? height - 1 : 11);
        if (IsInstalled(dc, u"Segoe UI")) {
            SetFace(lf, u"Segoe UI");
            lf.lfQuality = CLEARTYPE_QUALITY;
        } else {
            SetFace(lf, IsInstalled(dc, u"Tahoma") ? u"Tahoma" : u"MS Sans Serif");
        }
    }

    int height = std::abs(lf.lfHeight);
    Create(m_fontRegular, lf);
    Create(m_fontSmall, WithHeight(lf, (height + 1) * 2 / 3));
    Create(m_fontLarge, WithHeight(lf, (height + 2) * 1.5));
    Create(m_fontMedium, WithHeight(lf, (height + 2) * 1.25));
    LOGFONT lfLight = WithHeight(lf, (height + 2) * 3);
    if (IsInstalled(dc, u"Segoe UI Light"))
        SetFace(lfLight, u"Segoe UI Light");
    Create(m_fontLight, lfLight);
    Create(m_fontEnlarged, WithHeight(lf, height * 5 / 4));
    Create(m_fontEnlargedBold, WithWeight(WithHeight(lf, height * 5 / 4), BoldWeight));
    LOGFONT lfTooltip = WithWeight(lf, ncm.lfStatusFont.lfWeight);
    lfTooltip.lfItalic = ncm.lfStatusFont.lfItalic;
    Create(m_fontTooltip, lfTooltip);
    Create(m_fontUnderline, Underlined(lf));
    Create(m_fontBold, WithWeight(lf, BoldWeight));
    LOGFONT lfVert = lf;
    lfVert.lfEscapement = lfVert.lfOrientation = 2700;
    Create(m_fontVert, lfVert);
    lfVert.lfEscapement = lfVert.lfOrientation = 900;
    Create(m_fontVertUp, lfVert);

    LOGFONT lfSymbol{};
    lfSymbol.lfCharSet = SYMBOL_CHARSET;
    lfSymbol.lfHeight = CZynSystemInfo::GetSystemMetricsForDpi(SM_CYMENUCHECK, UINT(m_nDpi)) - 1;
    SetFace(lfSymbol, u"Marlett");
    Create(m_fontMarlett, lfSymbol);
    SetFace(lfSymbol, u"Wingdings");
    Create(m_fontWingdings, lfSymbol);

    LOGFONT lfGui{};
    if (GetObjectW(GetStockObject(DEFAULT_GUI_FONT), sizeof lfGui, &lfGui)) {
        lfGui.lfHeight = lf.lfHeight;
        Create(m_fontDefaultGui, lfGui);
        Create(m_fontDefaultGuiUnderline, Underlined(lfGui));
        Create(m_fontDefaultGuiBold, WithWeight(lfGui, BoldWeight));
    }
    Create(m_fontCaption, ncm.lfCaptionFont);

    TellMainWindow(ZYLM_ONGLOBALFONTSCHANGED, 0);
    UpdateTextMetrics();
}

void CZynDpiMetrics::UpdateTextMetrics()
{
    ScreenDC dc;
    auto measure = [&](CFont& font) {
        TEXTMETRIC tm{};
        HGDIOBJ old = SelectObject(dc, font);
        GetTextMetricsW(dc, &tm);
        SelectObject(dc, old);
        return tm;
    };
    auto margin = [](const TEXTMETRIC& tm) { return tm.tmHeight < 15 ? 2 : 5; };
    TEXTMETRIC tmRegular = measure(m_fontRegular), tmVert = measure(m_fontVert);
    TEXTMETRIC tmLarge = measure(m_fontLarge), tmMedium = measure(m_fontMedium);
    m_nTextMargin = margin(tmRegular);
    m_nVertTextMargin = margin(tmVert);
    m_nTextHeight = tmRegular.tmHeight + m_nTextMargin;
    m_nTextWidth = tmRegular.tmMaxCharWidth + m_nTextMargin;
    m_nVertTextHeight = tmVert.tmHeight + m_nVertTextMargin;
    m_nVertTextWidth = tmVert.tmMaxCharWidth + m_nVertTextMargin;
    m_nLargeTextHeight = tmLarge.tmHeight + m_nTextMargin;
    m_nLargeTextWidth = tmLarge.tmMaxCharWidth + m_nTextMargin;
    m_nMediumTextHeight = tmMedium.tmHeight + m_nTextMargin;
    m_nMediumTextWidth = tmMedium.tmMaxCharWidth + m_nTextMargin;
}

CFont* CZynDpiMetrics::GetFont(int kind)
{
    CFont* const fonts[] = {
        &m_fontRegular, &m_fontBold,       &m_fontUnderline,           &m_fontSmall,         &m_fontLarge, &m_fontLight,
        &m_fontMedium,  &m_fontDefaultGui, &m_fontDefaultGuiUnderline, &m_fontDefaultGuiBold};
    return kind >= 0 && kind < int(std::size(fonts)) ? fonts[kind] : nullptr;
}

void CZynDpiMetrics::UpdateIconSizes()
{
    auto metric = [this](int index) { return CZynSystemInfo::GetSystemMetricsForDpi(index, UINT(m_nDpi)); };
    m_sizeSmallIcon = CSize(metric(SM_CXSMICON), metric(SM_CYSMICON));
    m_sizeLargeIcon = CSize(metric(SM_CXICON), metric(SM_CYICON));
    m_sizeMediumIcon = CSize(int(m_sizeSmallIcon.cx * 1.25), int(m_sizeSmallIcon.cy * 1.25));
}
