/*
 * Fills combo boxes and check boxes from a text format and builds a new format from them after
 * every change. m_format is the format the dialog was opened with until OnOK replaces it, and
 * m_shown is the working copy that the preview draws through a pointer. BuildTextFormat makes
 * both: centred for the preview, with the chosen alignments for the result. The preview gets the
 * alignments separately and shifts its drawing rectangle to show them.
 */
#include "dialogs/ZynTextFormatDlg.h"

#include <algorithm>
#include <cmath>

#include "controls/ZynFontComboBox.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "dialogs/ChosenText.h"
#include "drawing/ZynMemoryDC.h"
#include "resources/dialogs/Ids.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynTextFormatDlg, CZynDialog)

BEGIN_MESSAGE_MAP(CZynTextFormatDlg, CZynDialog)
ON_CBN_SELCHANGE(IDC_TEXT_FAMILY, &CZynTextFormatDlg::OnFormatChanged)
ON_CBN_SELCHANGE(IDC_TEXT_LOCALE, &CZynTextFormatDlg::OnFormatChanged)
ON_CBN_SELCHANGE(IDC_TEXT_SIZE, &CZynTextFormatDlg::OnFormatChanged)
ON_CONTROL(CBN_EDITCHANGE, IDC_TEXT_SIZE, &CZynTextFormatDlg::OnFormatChanged)
ON_CBN_SELCHANGE(IDC_TEXT_STYLE, &CZynTextFormatDlg::OnFormatChanged)
ON_CBN_SELCHANGE(IDC_TEXT_WEIGHT, &CZynTextFormatDlg::OnFormatChanged)
ON_CBN_SELCHANGE(IDC_TEXT_HORZ, &CZynTextFormatDlg::OnFormatChanged)
ON_CBN_SELCHANGE(IDC_TEXT_VERT, &CZynTextFormatDlg::OnFormatChanged)
ON_CBN_SELCHANGE(IDC_TEXT_ANGLE, &CZynTextFormatDlg::OnFormatChanged)
ON_CONTROL(CBN_EDITCHANGE, IDC_TEXT_ANGLE, &CZynTextFormatDlg::OnFormatChanged)
ON_BN_CLICKED(IDC_TEXT_WRAP, &CZynTextFormatDlg::OnFormatChanged)
ON_BN_CLICKED(IDC_TEXT_CLIP, &CZynTextFormatDlg::OnFormatChanged)
ON_BN_CLICKED(IDC_TEXT_UNDERLINE, &CZynTextFormatDlg::OnFormatChanged)
ON_BN_CLICKED(IDC_TEXT_STRIKETHROUGH, &CZynTextFormatDlg::OnFormatChanged)
END_MESSAGE_MAP()

namespace
{

// charSet holds a character set number as LOGFONT uses it.
struct Script {
    LPCWSTR name;
    BYTE charSet;
};
// The selected index of the script box is used as an index into this table, so the box must keep
// this order. Entry 0 must stay the default: BuildTextFormat gives it an empty locale.
constexpr Script Scripts[] = {
    {u"Default", 1},
    {u"Western", 0},
    {u"Japanese", 128},
    {u"Hangul", 129},
    {u"Chinese GB2312", 134},
    {u"Chinese Big5", 136},
    {u"Hangul  (Johab)", 130},
    {u"Hebrew", 177},
    {u"Arabic", 178},
    {u"Greek", 161},
    {u"Turkish", 162},
    {u"Vietnamese", 163},
    {u"Thai", 222},
    {u"Central European", 238},
    {u"Cyrillic", 204},
    {u"Baltic", 186},
};
constexpr LPCWSTR Styles[] = {u"Normal", u"Oblique", u"Italic"};
// BuildTextFormat reads position p as weight 100 * p + 100, so "Normal" at position 3 gives 400.
constexpr LPCWSTR Weights[] = {u"Thin",      u"Extra-light", u"Light",      u"Normal", u"Medium",
                               u"Semi-bold", u"Bold",        u"Extra-bold", u"Black",  u"Extra-black"};
constexpr LPCWSTR Alignments[] = {u"Leading", u"Trailing", u"Center"};
constexpr LPCWSTR Angles[] = {u"-180", u"-135", u"-90", u"-45", u"0", u"45", u"90", u"135", u"180"};
// Caps the last entry of Weights, which would otherwise come out as 1000.
constexpr int HeaviestWeight = 950;

// The array's size is deduced, so a chosen value outside the list selects its first or last entry
// instead of clearing the selection.
template <size_t Count>
void Fill(CComboBox& box, const LPCWSTR (&texts)[Count], int chosen)
{
    for (LPCWSTR text : texts)
        box.AddString(text);
    box.SetCurSel(std::clamp(chosen, 0, int(Count) - 1));
}

// Accepts a decimal comma as well as a point: "12,5" is read as 12.5. Infinity and NaN become 0,
// so callers can calculate with the result.
double ToNumber(CString text)
{
    text.Replace(u',', u'.'); // none has thousands
    const double number = platform::ReadReal(text.GetString());
    return std::isfinite(number) ? number : 0;
}

}

CZynTextFormatDlg::CZynTextFormatDlg(const CZynTextFormat& format, CWnd* parent)
    : CZynDialog(IDD_TEXT_FORMAT, parent), m_format(format), m_shown(format)
{
    SetThemedLook(TRUE, TRUE);
}

void CZynTextFormatDlg::DoDataExchange(CDataExchange* dx)
{
    CZynDialog::DoDataExchange(dx);
    DDX_Control(dx, IDC_TEXT_PREVIEW, m_preview);
}

// An index outside the table, such as the -1 of a box without selection, gives DEFAULT_CHARSET.
BYTE CZynTextFormatDlg::CharsetFromLocaleIndex(int index)
{
    return index >= 0 && index < int(std::size(Scripts)) ? Scripts[index].charSet : BYTE(DEFAULT_CHARSET);
}

BOOL CZynTextFormatDlg::OnInitDialog()
{
    CZynDialog::OnInitDialog();
    CComboBox& families = Box(IDC_TEXT_FAMILY);
    CZynFontDescription::ListFaces(families);
    if (families.FindStringExact(-1, m_format.GetFontFamily()) < 0)
        families.AddString(m_format.GetFontFamily()); // the format keeps it, though this machine lacks it
    families.SetCurSel(families.FindStringExact(-1, m_format.GetFontFamily()));

    CComboBox& scripts = Box(IDC_TEXT_LOCALE);
    int script = 0;
    // A format without a locale stays at entry 0, whatever its character set.
    for (int i = 0; i < int(std::size(Scripts)); ++i) {
        scripts.AddString(Scripts[i].name);
        if (!m_format.GetFontLocale().IsEmpty() && Scripts[i].charSet == m_format.GetCharSet())
            script = i;
    }
    scripts.SetCurSel(script);

    CComboBox& sizes = Box(IDC_TEXT_SIZE);
    for (const int size : StandardFontSizes) {
        CString text;
        text.Format(u"%d", size);
        sizes.AddString(text);
    }
    sizes.SetCurSel(0);
    Fill(Box(IDC_TEXT_ANGLE), Angles, 0);
    // Size and angle can be typed, so their values need not be in the lists. For 10.5 the search
    // gives -1, and SetCurSel(-1) clears the edit field; the text must therefore be set after the
    // selection.
    for (const auto& [id, number] :
         {std::pair(IDC_TEXT_SIZE, GetShownSize()), std::pair(IDC_TEXT_ANGLE, m_format.GetDrawingAngle())}) {
        CString text;
        text.Format(u"%g", number);
        CComboBox& box = Box(id);
        box.SetCurSel(box.FindStringExact(-1, text));
        box.SetWindowText(text);
    }
    Fill(Box(IDC_TEXT_STYLE), Styles, m_format.GetFontStyle());
    const int weight = m_format.GetFontWeight() ? m_format.GetFontWeight() : FW_NORMAL; // 0: a LOGFONT without one
    Fill(Box(IDC_TEXT_WEIGHT), Weights, (weight + 49) / 100 - 1);
    Fill(Box(IDC_TEXT_HORZ), Alignments, m_format.GetTextAlignment());
    Fill(Box(IDC_TEXT_VERT), Alignments, m_format.GetParagraphAlignment());
    CheckDlgButton(IDC_TEXT_WRAP, m_format.IsWordWrap());
    CheckDlgButton(IDC_TEXT_CLIP, m_format.IsClip());
    CheckDlgButton(IDC_TEXT_UNDERLINE, m_format.IsUnderline());
    CheckDlgButton(IDC_TEXT_STRIKETHROUGH, m_format.IsStrikethrough());
    // m_shown is a member like the preview, so the pointer holds as long as the dialog object
    // does.
    m_preview.m_pFormat = &m_shown;
    // Selecting entries by code sends no CBN_SELCHANGE, so the first preview has to be asked for.
    OnFormatChanged();
    return TRUE;
}

// Uses the screen's device context: 96 dots per inch give 1.333 pixels per point.
static double PixelsPerPoint()
{
    return CClientDC(nullptr).GetDeviceCaps(LOGPIXELSY) / 72.0;
}

// Drops the sign and, for points, rounds to halves. At 120 dpi 14 pixels are 8.4 points and appear
// as 8.5; ReadSize turns 8.5 back into 14.17 and so into -14.
double CZynTextFormatDlg::GetShownSize() const
{
    const double size = std::abs(double(m_format.GetUnscaledFontSize()));
    return m_bSizeInPoints ? std::round(size / PixelsPerPoint() * 2) / 2 : size;
}

// Heights in pixels are below 0, as in a LOGFONT.
double CZynTextFormatDlg::ReadSize()
{
    // Negative input counts as 0, and nothing above 1000 gets through, in points or in pixels.
    const double size = std::clamp(ToNumber(GetChosenText(Box(IDC_TEXT_SIZE))), 0.0, 1000.0);
    if (m_bSizeInPoints)
        return -std::round(size * PixelsPerPoint());
    // Without points, the number keeps the sign convention of the original format.
    return m_format.GetUnscaledFontSize() < 0 ? -size : size;
}

// Needs the dialog's controls to exist. The result is assigned only at the end, after the last use
// of m_format.
void CZynTextFormatDlg::BuildTextFormat(CZynTextFormat& format, BOOL preview)
{
    // Carries the ratio of scaled to unscaled size over to the new format. A size of 0 has no
    // ratio and counts as unscaled.
    const double scale =
        m_format.GetUnscaledFontSize() != 0 ? m_format.GetFontSize() / m_format.GetUnscaledFontSize() : 1;
    const int script = Box(IDC_TEXT_LOCALE).GetCurSel();
    const CString locale = script > 0 ? CZynTextFormat::LocaleFromCharSet(CharsetFromLocaleIndex(script)) : CString();
    CZynTextFormat made(GetChosenText(Box(IDC_TEXT_FAMILY)), float(ReadSize()),
                        std::min(Box(IDC_TEXT_WEIGHT).GetCurSel() * 100 + 100, HeaviestWeight),
                        Box(IDC_TEXT_STYLE).GetCurSel(), locale, std::abs(scale));
    // No control shows trimming, so it is taken over from the original format.
    made.SetTrimming(m_format.IsTrimming());
    made.SetWordWrap(IsDlgButtonChecked(IDC_TEXT_WRAP) != 0);
    made.SetClip(IsDlgButtonChecked(IDC_TEXT_CLIP) != 0);
    made.SetUnderline(IsDlgButtonChecked(IDC_TEXT_UNDERLINE) != 0);
    made.SetStrikethrough(IsDlgButtonChecked(IDC_TEXT_STRIKETHROUGH) != 0);
    made.SetTextAlignment(preview ? int(ZynTextCenter) : Box(IDC_TEXT_HORZ).GetCurSel());
    made.SetParagraphAlignment(preview ? int(ZynParagraphCenter) : Box(IDC_TEXT_VERT).GetCurSel());
    made.SetDrawingAngle(ToNumber(GetChosenText(Box(IDC_TEXT_ANGLE))));
    format = made;
}

// Handles every control in the message map. The alignments are passed on their own because m_shown
// is centred. No erasing is needed, as OnPaint fills the whole client area.
void CZynTextFormatDlg::OnFormatChanged()
{
    BuildTextFormat(m_shown, TRUE);
    m_preview.m_nHorzAlign = Box(IDC_TEXT_HORZ).GetCurSel();
    m_preview.m_nVertAlign = Box(IDC_TEXT_VERT).GetCurSel();
    m_preview.Invalidate(FALSE);
}

// Builds into a local format, so a refused size leaves m_format untouched and the dialog open. A
// size of 0 passes if the original had it too.
void CZynTextFormatDlg::OnOK()
{
    CZynTextFormat chosen;
    BuildTextFormat(chosen, FALSE);
    if (chosen.GetFontSize() == 0 && m_format.GetFontSize() != 0) { // nobody would see the text again
        ::MessageBeep(UINT(-1));
        Box(IDC_TEXT_SIZE).SetFocus();
        Box(IDC_TEXT_SIZE).SetEditSel(0, -1);
        return;
    }
    m_format = chosen;
    CZynDialog::OnOK();
}

// --- The preview

BEGIN_MESSAGE_MAP(CZynTextFormatPreview, CZynStatic)
ON_WM_PAINT()
END_MESSAGE_MAP()

// A quarter of the box stays free on the side away from the alignment.
void CZynTextFormatPreview::OnPaint()
{
    CPaintDC paint(this);
    // Declared after the paint DC it draws for, so it is destroyed before that one.
    CZynMemoryDC memory(paint, this);
    CDC& dc = memory.GetDC();
    CRect client;
    GetClientRect(client);
    CZynVisualManager* const theme = CZynVisualManager::GetInstance();
    dc.FillSolidRect(client, theme->GetWindowBackColor());
    // Created at the first paint and kept for later ones. If there is no manager, the background
    // and the frame are still drawn.
    if (!m_manager)
        m_manager.reset(CZynGraphicsManager::CreateManager());
    if (m_manager && m_pFormat) {
        m_manager->m_isRightToLeft = CZynCommonTools::IsWindowRTL(this);
        m_manager->BindDCAndRect(&dc, client);
        if (m_manager->BeginDraw()) {
            CZynRect rect(client);
            // In a box 200 wide, leading text gets 0 to 150 and is centred at 75, trailing text
            // gets 50 to 200 and is centred at 125. Centred text keeps the full width.
            const double width = rect.Width() / 4, height = rect.Height() / 4;
            rect.right -= m_nHorzAlign == ZynTextLeading ? width : 0;
            rect.left += m_nHorzAlign == ZynTextTrailing ? width : 0;
            rect.bottom -= m_nVertAlign == ZynParagraphNear ? height : 0;
            rect.top += m_nVertAlign == ZynParagraphFar ? height : 0;
            // Scales a copy; scaling the shared format would enlarge the text again with each
            // paint.
            CZynTextFormat shown = *m_pFormat;
            shown.ScaleFontSize(CZynCommonTools::GetDpiScale(this));
            m_manager->DrawText(m_strSample, rect, shown, CZynBrush(CZynColor(theme->GetWindowTextColor())));
            m_manager->EndDraw();
        }
    }
    dc.Draw3dRect(client, SystemInfo().m_clrBarShadow, SystemInfo().m_clrBarShadow);
}
