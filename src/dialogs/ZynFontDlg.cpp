#include "dialogs/ZynFontDlg.h"

#include <algorithm>
#include <cmath>

#include "controls/ZynFontComboBox.h"
#include "core/TranslatedText.h"
#include "core/ZynCommonTools.h"
#include "core/ZynResourceScope.h"
#include "core/ZynSystemInfo.h"
#include "dialogs/ChosenText.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynMemoryDC.h"
#include "resources/dialogs/Ids.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynFontDlg, CZynDialog)

BEGIN_MESSAGE_MAP(CZynFontDlg, CZynDialog)
ON_CBN_SELCHANGE(IDC_FONT_FACE, &CZynFontDlg::OnFaceNameChanged)
ON_CONTROL(CBN_EDITUPDATE, IDC_FONT_FACE, &CZynFontDlg::OnFaceNameChanged)
ON_CBN_SELCHANGE(IDC_FONT_STYLE, &CZynFontDlg::OnStyleChanged)
ON_CONTROL(CBN_EDITUPDATE, IDC_FONT_STYLE, &CZynFontDlg::OnStyleChanged)
ON_CBN_SELCHANGE(IDC_FONT_SIZE, &CZynFontDlg::OnSizeChanged)
ON_CONTROL(CBN_EDITUPDATE, IDC_FONT_SIZE, &CZynFontDlg::OnSizeChanged)
ON_CBN_SELCHANGE(IDC_FONT_SCRIPT, &CZynFontDlg::OnScriptChanged)
ON_BN_CLICKED(IDC_FONT_UNDERLINE, &CZynFontDlg::OnEffectsChanged)
ON_BN_CLICKED(IDC_FONT_STRIKEOUT, &CZynFontDlg::OnEffectsChanged)
ON_BN_CLICKED(IDC_FONT_COLOR, &CZynFontDlg::OnColorChanged)
END_MESSAGE_MAP()

static constexpr int DefaultSize = 10;

// As the height of a font is stored, at 96 DPI.
static int HeightOf(int points)
{
    return -int(std::lround(points * 96 / 72.0));
}

CZynFontDlg::CZynFontDlg(const LOGFONT& logFont, COLORREF color, CWnd* parent)
    : CZynDialog(IDD_FONT, parent), m_logFont(logFont), m_clr(color)
{
    SetThemedLook(TRUE, TRUE);
}

void CZynFontDlg::SetSizeLimits(int minimum, int maximum)
{
    m_nSizeMin = minimum;
    m_nSizeMax = maximum;
}

void CZynFontDlg::DoDataExchange(CDataExchange* dx)
{
    CZynDialog::DoDataExchange(dx);
    DDX_Control(dx, IDC_FONT_PREVIEW, m_preview);
    DDX_Control(dx, IDC_FONT_COLOR, m_btnColor);
}

BOOL CZynFontDlg::OnInitDialog()
{
    CZynDialog::OnInitDialog();
    m_btnColor.EnableAutomaticButton(u"Automatic", SystemInfo().m_clrWindowText);
    m_btnColor.SetColor(m_clr);
    m_preview.m_clr = m_clr;
    CheckDlgButton(IDC_FONT_UNDERLINE, m_logFont.lfUnderline != 0);
    CheckDlgButton(IDC_FONT_STRIKEOUT, m_logFont.lfStrikeOut != 0);

    CComboBox& faces = Box(IDC_FONT_FACE);
    CZynFontDescription::ListFaces(faces);
    const int face = faces.FindStringExact(-1, m_logFont.lfFaceName);
    faces.SetCurSel(face);
    if (face < 0)
        faces.SetWindowText(m_logFont.lfFaceName);
    OnFaceNameChanged();
    return TRUE;
}

void CZynFontDlg::ShowPreview()
{
    m_preview.m_pLogFont = &m_logFont;
    m_preview.RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW);
}

// --- The lists

void CZynFontDlg::OnFaceNameChanged()
{
    for (const int id : {IDC_FONT_STYLE, IDC_FONT_SCRIPT})
        Box(id).ResetContent();
    const CString face = GetChosenText(Box(IDC_FONT_FACE)).Left(LF_FACESIZE - 1);
    m_bStandardSizes = face.IsEmpty();
    if (!face.IsEmpty()) {
        LOGFONT wanted{};
        lstrcpynW(wanted.lfFaceName, face, LF_FACESIZE);
        wanted.lfCharSet = DEFAULT_CHARSET;
        m_bClearSizes = TRUE;
        CClientDC dc(this);
        ::EnumFontFamiliesExW(dc, &wanted, EnumFontFamExProc, LPARAM(this), 0);
    }
    if (m_bStandardSizes)
        FillStandardSizes();
    if (Box(IDC_FONT_STYLE).GetCount() == 0)
        AddDefaultStyles();
    lstrcpynW(m_logFont.lfFaceName, face, LF_FACESIZE);
    SelectCurrentSize();
    SelectCurrentStyle();
    SelectCurrentScript();
    ShowPreview();
}

int CZynFontDlg::EnumFontFamExProc(const LOGFONT* font, const TEXTMETRIC* metrics, DWORD type, LPARAM parameter)
{
    auto& dialog = *reinterpret_cast<CZynFontDlg*>(parameter);
    dialog.m_logFont.lfOutPrecision = font->lfOutPrecision;
    dialog.m_logFont.lfClipPrecision = font->lfClipPrecision;
    dialog.m_logFont.lfQuality = font->lfQuality;
    dialog.m_logFont.lfPitchAndFamily = font->lfPitchAndFamily;
    if (!(type & RASTER_FONTTYPE) || (type & TRUETYPE_FONTTYPE))
        dialog.m_bStandardSizes = TRUE;
    else if (!dialog.m_bStandardSizes && metrics->tmDigitizedAspectY > 0)
        dialog.AddSize(MulDiv(metrics->tmHeight - metrics->tmInternalLeading, 72, metrics->tmDigitizedAspectY));
    dialog.AddStyle(font->lfItalic, font->lfWeight);
    const LPCTSTR script = reinterpret_cast<const ENUMLOGFONTEX*>(font)->elfScript;
    CComboBox& scripts = dialog.Box(IDC_FONT_SCRIPT);
    if (*script && scripts.FindStringExact(-1, script) < 0)
        scripts.SetItemData(scripts.AddString(script), font->lfCharSet);
    return 1;
}

BOOL CZynFontDlg::IsSizeAllowed(int points) const
{
    return m_nSizeMax == 0 || (points >= m_nSizeMin && points <= m_nSizeMax);
}

void CZynFontDlg::FillStandardSizes()
{
    Box(IDC_FONT_SIZE).ResetContent();
    m_bClearSizes = FALSE;
    for (const int size : StandardFontSizes)
        AddSize(size);
}

// Each size once, the smallest first.
void CZynFontDlg::AddSize(int points)
{
    CComboBox& sizes = Box(IDC_FONT_SIZE);
    if (std::exchange(m_bClearSizes, FALSE))
        sizes.ResetContent();
    if (!IsSizeAllowed(points))
        return;
    const int height = HeightOf(points);
    int place = 0;
    while (place < sizes.GetCount() && int(sizes.GetItemData(place)) > height)
        ++place;
    if (place == sizes.GetCount() || int(sizes.GetItemData(place)) != height)
        sizes.SetItemData(sizes.InsertString(place, FormatPointSize(points * 20)), DWORD_PTR(height));
}

void CZynFontDlg::AddStyle(BOOL italic, int weight)
{
    CComboBox& styles = Box(IDC_FONT_STYLE);
    const CString name = GetFontStyleName(italic, weight);
    if (styles.FindStringExact(-1, name) < 0)
        styles.SetItemData(styles.AddString(name), DWORD_PTR(weight) << 16 | (italic ? 1 : 0));
}

void CZynFontDlg::AddDefaultStyles()
{
    for (const int weight : {FW_NORMAL, FW_BOLD})
        for (const BOOL italic : {FALSE, TRUE})
            AddStyle(italic, weight);
}

CString CZynFontDlg::GetFontStyleName(BOOL italic, int weight, BOOL* isRegular)
{
    // Above these weights, the heaviest first; "Regular" has "Italic" before it.
    static constexpr int Above[] = {900, 800, 700, 600, 500, 400, INT_MAX, 350, 300, 200, 100, INT_MIN};
    enum { Italic = 6, Regular = 7 };
    CStringArray names;
    CZynCommonTools::SplitString(LoadTranslatedText(IDS_FONT_STYLES), u";", names);
    const auto name = [&names](int index) { return index < names.GetSize() ? names[index] : CString(); };
    const int index = int(std::ranges::find_if(Above, [weight](int above) { return weight > above; }) - Above);
    if (isRegular)
        *isRegular = index == Regular;
    if (index == Regular)
        return name(italic ? Italic : Regular);
    return italic ? name(index) + u" " + name(Italic) : name(index);
}

CString CZynFontDlg::FormatPointSize(int twentieths)
{
    CString text;
    const int halves = (twentieths + 5) / 10;
    if (twentieths >= 0)
        text.Format(halves % 2 ? u"%.1f" : u"%.0f", halves / 2.0);
    return text;
}

// --- What is chosen

void CZynFontDlg::SelectCurrentSize()
{
    CComboBox& sizes = Box(IDC_FONT_SIZE);
    if (m_bSizeUnset) {
        sizes.SetCurSel(-1);
        return;
    }
    if (m_logFont.lfHeight == 0)
        m_logFont.lfHeight = HeightOf(DefaultSize);
    for (int i = 0; i < sizes.GetCount(); ++i) {
        if (int(sizes.GetItemData(i)) == m_logFont.lfHeight) {
            sizes.SetCurSel(i);
            return;
        }
    }
    sizes.SetCurSel(-1);
    sizes.SetWindowText(FormatPointSize(int(std::lround(std::abs(m_logFont.lfHeight) * 20 * 72 / 96.0))));
}

void CZynFontDlg::SelectCurrentStyle()
{
    CComboBox& styles = Box(IDC_FONT_STYLE);
    if (m_bStyleUnset) {
        styles.SetCurSel(-1);
        return;
    }
    const int weight = m_logFont.lfWeight ? m_logFont.lfWeight : FW_NORMAL;
    const int found = styles.FindStringExact(-1, GetFontStyleName(m_logFont.lfItalic, weight));
    styles.SetCurSel(std::max(found, 0));
    if (found < 0)
        OnStyleChanged(); // the face has none like it
}

void CZynFontDlg::SelectCurrentScript()
{
    CComboBox& scripts = Box(IDC_FONT_SCRIPT);
    for (int i = 0; i < scripts.GetCount(); ++i) {
        if (scripts.GetItemData(i) == m_logFont.lfCharSet) {
            scripts.SetCurSel(i);
            return;
        }
    }
    m_logFont.lfCharSet = DEFAULT_CHARSET;
    scripts.SetCurSel(scripts.GetCount() > 0 ? 0 : -1);
}

void CZynFontDlg::OnSizeChanged()
{
    CComboBox& sizes = Box(IDC_FONT_SIZE);
    const int chosen = sizes.GetCurSel();
    CString typed;
    sizes.GetWindowText(typed);
    const int points = std::clamp(_wtoi(typed), 0, 1638);
    if (chosen < 0 && (points == 0 || !IsSizeAllowed(points)))
        return; // still typing
    m_bSizeUnset = FALSE;
    m_logFont.lfHeight = chosen >= 0 ? int(sizes.GetItemData(chosen)) : HeightOf(points);
    ShowPreview();
}

void CZynFontDlg::OnStyleChanged()
{
    CComboBox& styles = Box(IDC_FONT_STYLE);
    int chosen = styles.GetCurSel();
    if (chosen < 0)
        chosen = styles.FindStringExact(-1, GetChosenText(Box(IDC_FONT_STYLE)));
    if (chosen < 0)
        return;
    m_bStyleUnset = FALSE;
    const DWORD_PTR style = styles.GetItemData(chosen);
    m_logFont.lfItalic = LOWORD(style) != 0;
    m_logFont.lfWeight = HIWORD(style);
    ShowPreview();
}

void CZynFontDlg::OnScriptChanged()
{
    CComboBox& scripts = Box(IDC_FONT_SCRIPT);
    if (const int chosen = scripts.GetCurSel(); chosen >= 0)
        m_logFont.lfCharSet = BYTE(scripts.GetItemData(chosen));
    ShowPreview();
}

void CZynFontDlg::OnEffectsChanged()
{
    m_logFont.lfUnderline = IsDlgButtonChecked(IDC_FONT_UNDERLINE) != 0;
    m_logFont.lfStrikeOut = IsDlgButtonChecked(IDC_FONT_STRIKEOUT) != 0;
    ShowPreview();
}

void CZynFontDlg::OnColorChanged()
{
    m_clr = m_preview.m_clr = m_btnColor.GetColor();
    ShowPreview();
}

// --- The preview

BEGIN_MESSAGE_MAP(CZynFontPreview, CZynStatic)
ON_WM_PAINT()
END_MESSAGE_MAP()

void CZynFontPreview::OnPaint()
{
    CPaintDC paint(this);
    CZynMemoryDC memory(paint, this);
    CDC& dc = memory.GetDC();
    CZynVisualManager* const theme = CZynVisualManager::GetInstance();
    const COLORREF ground = theme->GetWindowBackColor(), usual = theme->GetWindowTextColor();
    CRect client;
    GetClientRect(client);
    dc.FillSolidRect(client, ground);
    dc.Draw3dRect(client, SystemInfo().m_clrBarShadow, SystemInfo().m_clrBarShadow);
    if (!m_pLogFont)
        return;
    LOGFONT look = *m_pLogFont;
    look.lfHeight = CZynCommonTools::ScaleByDpi(look.lfHeight, this);
    CFont font;
    font.CreateFontIndirect(&look);
    CFont* const oldFont = dc.SelectObject(&font);
    const COLORREF text = m_clr == NoColor || m_clr == UnsetColor ? usual : m_clr;
    static constexpr LPCWSTR Sample = u"AaBbYyZz";
    if (CZynGdiPainter::IsDarkColor(ground) == CZynGdiPainter::IsDarkColor(text)) { // it would hardly be seen
        const CSize room = dc.GetTextExtent(Sample, lstrlenW(Sample)) + CSize(8, 8);
        dc.FillSolidRect(
            CZynCommonTools::AlignRect(client, room, CZynCommonTools::AlignCenter, CZynCommonTools::AlignCenter),
            CZynGdiPainter::IsDarkColor(text) ? RGB(224, 224, 224) : RGB(64, 64, 64));
    }
    dc.SetBkMode(TRANSPARENT);
    dc.SetTextColor(text);
    dc.DrawText(Sample, client, DT_CENTER | DT_VCENTER | DT_SINGLELINE);
    dc.SelectObject(oldFont);
}
