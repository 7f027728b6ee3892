/*
 * Builds a message box from a parameter structure, runs it modally and returns the id of the
 * button that ended it. The calls at the top fill the structure and meet in
 * ShowMessageBoxIndirect. CZynMessageBoxImpl holds the content: Initialize turns parameters into
 * texts, icon and flags before there is a window, InitDialog creates and places the controls,
 * FinishInit sets focus and countdown, and OnButton ends the box. CZynMessageBox is the window
 * that passes its messages on to it. Countdown settings are static and count for one box only:
 * FinishInit takes them away.
 */
#include "dialogs/ZynMessageBox.h"

#include <algorithm>

#include "core/ZynClassTests.h"
#include "core/ZynClipboard.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynResourceScope.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynWindowGuard.h"
#include "drawing/ZynPaintDC.h"
#include "drawing/ZynSelectors.h"
#include "resources/dialogs/Ids.h"
#include "theme/ZynVisualManager.h"

namespace
{

// OnCommand and OnButton leave this id out, so a click on the check box doesn't end the box. No
// button may have it.
constexpr UINT CheckBoxId = 0xFFFF;
// The two halves of the style's low byte: 0x24 gives the icon 0x20, a question mark, and the
// button set 4, Yes and No.
constexpr DWORD IconMask = 0xF0, ButtonMask = 0x0F;

struct StandardButton {
    UINT id;
    LPCTSTR text;
};
// Used where the caller gave no text for a button; AddButton has them translated.
const StandardButton standardButtons[] = {
    {IDOK, u"OK"},
    {IDCANCEL, u"Cancel"},
    {IDABORT, u"&Abort"},
    {IDRETRY, u"&Retry"},
    {IDIGNORE, u"&Ignore"},
    {IDYES, u"&Yes"},
    {IDNO, u"&No"},
    {IDHELP, u"&Help"},
    {IDTRYAGAIN, u"&Try Again"},
    {IDCONTINUE, u"&Continue"},
};
// The index is the button set in the style, so the order is that of MB_OK (0) to
// MB_CANCELTRYCONTINUE (6) and must stay. Higher values find no set and add no button.
const std::vector<UINT> buttonSets[] = {
    {IDOK},        {IDOK, IDCANCEL},    {IDABORT, IDRETRY, IDIGNORE},       {IDYES, IDNO, IDCANCEL},
    {IDYES, IDNO}, {IDRETRY, IDCANCEL}, {IDCANCEL, IDTRYAGAIN, IDCONTINUE},
};

// For widths and the clipboard, where the ampersand of a shortcut key doesn't show.
CString Plain(CString text)
{
    CZynCommonTools::RemoveAmpersands(text);
    return text;
}

int TextWidth(CDC& dc, const CString& text)
{
    return text.IsEmpty() ? 0 : dc.GetTextExtent(text).cx;
}

}

// --- Calls

CWnd* GetMessageBoxOwner()
{
    CWnd* active = CWnd::GetActiveWindow();
    // A box owned by a popup menu would be destroyed along with it, so the menu's own owner is
    // taken.
    return IsOfClass(active, {"CZynPopupWindow", "CZynPopupMenu"}) ? CWnd::GetSafeOwner(active) : active;
}

int ShowMessageBoxIndirect(const ZYN_MSGBOXPARAMS& params)
{
    if (params.pRuntimeClass) {
        // A class of the caller's may take the place of the standard box. CreateObject uses the
        // constructor without parameters, hence SetParams before DoModal. An object that is no
        // CZynMessageBox is deleted, and the standard box is shown instead.
        const std::unique_ptr<CObject> object(params.pRuntimeClass->CreateObject());
        if (auto* box = DYNAMIC_DOWNCAST(CZynMessageBox, object.get())) {
            box->SetParams(params);
            return int(box->DoModal());
        }
    }
    CZynMessageBox box(&params);
    return int(box.DoModal());
}

int ShowMessageBoxEx(HWND hwndOwner, LPCTSTR text, LPCTSTR caption, DWORD style, WORD languageId, LPCTSTR checkBoxText,
                     int* checkBoxResult, LPCTSTR mainInstruction)
{
    ZYN_MSGBOXPARAMS params;
    params.hwndOwner = hwndOwner;
    params.lpszText = text;
    params.lpszCaption = caption;
    params.dwStyle = style;
    params.dwLanguageId = languageId;
    params.lpszMainInstruction = mainInstruction;
    params.bNoThemedLook = CZynMessageBox::DefaultNoThemedLook;
    params.bNoThemedCaption = CZynMessageBox::DefaultNoThemedCaption;
    // Text and result must both be given, or there is no check box. The result goes both ways: not
    // 0 on entry means checked at first, and OnButton writes the answer into it.
    if (checkBoxText && checkBoxResult) {
        params.bHasCheckBox = TRUE;
        params.bCheckBoxChecked = *checkBoxResult != 0;
        params.lpszCheckBoxText = checkBoxText;
        params.pCheckBoxResult = checkBoxResult;
    }
    return ShowMessageBoxIndirect(params);
}

int ShowMessageBox(HWND hwndOwner, LPCTSTR text, LPCTSTR caption, DWORD style, LPCTSTR checkBoxText,
                   int* checkBoxResult, LPCTSTR mainInstruction)
{
    return ShowMessageBoxEx(hwndOwner, text, caption, style, 0, checkBoxText, checkBoxResult, mainInstruction);
}

int ShowAppMessageBox(LPCTSTR text, DWORD style, LPCTSTR checkBoxText, int* checkBoxResult, LPCTSTR mainInstruction)
{
    return ShowMessageBox(AfxGetSafeHwnd(GetMessageBoxOwner()), text, AfxGetAppName(), style, checkBoxText,
                          checkBoxResult, mainInstruction);
}

// --- Buttons

BEGIN_MESSAGE_MAP(CZynButtonMB, CZynButton)
ON_WM_SETFOCUS()
END_MESSAGE_MAP()

void CZynButtonMB::OnSetFocus(CWnd* oldWnd)
{
    CZynButton::OnSetFocus(oldWnd);
    // The button with the focus becomes the default one, so that Enter presses it. The message
    // ends in OnSetDefaultId, which takes the mark from the others.
    if (CWnd* parent = GetParent())
        parent->SendMessage(DM_SETDEFID, WPARAM(GetDlgCtrlID()));
}

// --- Content

CZynMessageBoxImpl::CZynMessageBoxImpl(CZynDialog* dialog, const ZYN_MSGBOXPARAMS* params) : m_pDialog(dialog)
{
    if (params)
        m_params = *params;
}

CZynMessageBoxImpl::~CZynMessageBoxImpl() = default;

void CZynMessageBoxImpl::SetParams(const ZYN_MSGBOXPARAMS& params)
{
    m_params = params;
    // Texts, icon and flags come from the parameters, so they must be worked out again before the
    // box is shown.
    Initialize();
}

CString CZynMessageBoxImpl::LoadText(LPCTSTR chars, int category)
{
    CString text;
    // A pointer value below 0x10000 is the number of a string resource. The buffer is zeroed, so
    // where nothing is loaded the text is empty; a null pointer gives an empty text, too.
    if (chars && IS_INTRESOURCE(chars)) {
        WCHAR buffer[4096] = {};
        CZynCommonTools::LoadStringForLanguage(m_params.hInstance, UINT(UINT_PTR(chars)), buffer, 4096,
                                               WORD(m_params.dwLanguageId));
        text = buffer;
    } else {
        text = chars;
    }
    // A category of -1 means that the text isn't translated, as with the main instruction.
    if (category >= 0)
        GetUILanguageManager()->TranslateString(text, category);
    return text;
}

void CZynMessageBoxImpl::Initialize()
{
    // Without an owner the last active popup of the active window is taken, so that the box
    // belongs to a dialog that is open already. The box has no window of its own yet, so the DPI
    // is the owner's at first.
    m_hwndOwner = m_params.hwndOwner ? m_params.hwndOwner : ::GetLastActivePopup(::GetActiveWindow());
    m_nDpi = CZynCommonTools::GetDpiForWindow(CWnd::FromHandle(m_hwndOwner));
    m_strCaption = LoadText(m_params.lpszCaption, CZynUILanguageManager::DialogCaption);
    if (m_strCaption.IsEmpty())
        m_strCaption = AfxGetAppName();
    m_strMainInstruction = LoadText(m_params.lpszMainInstruction, -1);
    m_strText = LoadText(m_params.lpszText, CZynUILanguageManager::MessageString);
    m_strCheckBox = LoadText(m_params.lpszCheckBoxText, CZynUILanguageManager::ControlValue);
    // Counted from 0: MB_DEFBUTTON3 is 0x200 and gives 2, the third button. Values above 3 give
    // -1, which matches no button.
    const DWORD chosen = (m_params.dwStyle & 0xF00) >> 8;
    m_nDefault = chosen <= 3 ? int(chosen) : -1;
    m_bRightAlign = (m_params.dwStyle & MB_RIGHT) != 0;
    LoadIcon();
    m_pDialog->SetThemedLook(!m_params.bNoThemedLook, !m_params.bNoThemedCaption);
}

CSize CZynMessageBoxImpl::GetIconSize()
{
    // A size of 0 tells MeasureContent that the text needs no indent.
    if (m_Icon.GetCount() == 0)
        return CSize(0, 0);
    return CSize(CZynCommonTools::GetSystemMetricsForDpi(SM_CXICON, m_nDpi),
                 CZynCommonTools::GetSystemMetricsForDpi(SM_CYICON, m_nDpi));
}

void CZynMessageBoxImpl::LoadIcon()
{
    DWORD wanted = m_params.dwStyle & IconMask;
    const DWORD buttons = m_params.dwStyle & ButtonMask;
    // Without an icon in the style the buttons choose one: MB_YESNO gets the question mark, MB_OK
    // the exclamation mark, Retry and Cancel none. The sound in InitDialog still goes by the style
    // as it was given.
    if (wanted == 0 && !CZynMessageBox::NoDefaultIcon)
        wanted = buttons == MB_OK || buttons == MB_OKCANCEL         ? DWORD(MB_ICONEXCLAMATION)
                 : buttons == MB_YESNOCANCEL || buttons == MB_YESNO ? DWORD(MB_ICONQUESTION)
                                                                    : 0;
    // A change of DPI comes here again, so the icon of the time before has to go first.
    m_Icon.Clear();
    HICON icon = nullptr;
    const bool isOwn = wanted & MB_USERICON;
    if (isOwn) {
        icon = HICON(::LoadImageW(m_params.hInstance, m_params.lpszIcon, IMAGE_ICON, 0, 0, LR_DEFAULTSIZE));
    } else {
        const UINT_PTR id = wanted == MB_ICONHAND          ? UINT_PTR(IDI_HAND)
                            : wanted == MB_ICONQUESTION    ? UINT_PTR(IDI_QUESTION)
                            : wanted == MB_ICONEXCLAMATION ? UINT_PTR(IDI_EXCLAMATION)
                            : wanted == MB_ICONASTERISK    ? UINT_PTR(IDI_ASTERISK)
                                                           : 0;
        // While Initialize runs before the window exists, the owner stands in for the dialog.
        if (id)
            icon = CZynCommonTools::GetStandardIcon(m_pDialog->m_hWnd ? m_pDialog : CWnd::FromHandle(m_hwndOwner), id,
                                                    TRUE);
    }
    if (!icon)
        return;
    m_Icon.m_sizeImage = CZynCommonTools::GetIconSize(icon);
    m_Icon.AddIcon(icon, TRUE);
    m_Icon.SetSingleImage();
    const CSize size = GetIconSize();
    if (m_Icon.GetImageSize() != size)
        m_Icon.Resize(size, FALSE);
    // LoadImage without LR_SHARED makes an icon that its caller has to destroy. The standard ones
    // are left alone.
    if (isOwn)
        ::DestroyIcon(icon);
}

void CZynMessageBoxImpl::DrawIcon(CDC* dc)
{
    if (m_Icon.GetCount() == 0)
        return;
    const int saved = dc->SaveDC(); // soft edges aren't to lie on those of the last time
    // EraseBackground fills the whole client area; the clip keeps it to the icon's place.
    dc->IntersectClipRect(m_rectIcon);
    EraseBackground(dc);
    dc->RestoreDC(saved);
    m_Icon.DrawEx(dc, m_rectIcon, 0);
}

// --- Measures

void CZynMessageBoxImpl::CreateFonts()
{
    NONCLIENTMETRICS metrics{};
    metrics.cbSize = sizeof metrics;
    ::SystemParametersInfoW(SPI_GETNONCLIENTMETRICS, sizeof metrics, &metrics, 0);
    const UINT dpi = CZynCommonTools::GetDpiForWindow(m_pDialog);
    auto create = [&](CFont& font, HFONT given, int factor) {
        LOGFONT logFont = metrics.lfMessageFont;
        // A font of the caller's is taken to be made for m_nDpi and is scaled to the dialog's DPI:
        // a height of -12 for 96 becomes -18 at 144. If it can't be read, the system's message
        // font stays.
        if (given && ::GetObjectW(given, sizeof logFont, &logFont))
            logFont.lfHeight = CZynCommonTools::ScaleByDpiRatio(logFont.lfHeight, m_nDpi, dpi);
        // The main instruction has the factor 2, so -12 becomes -24; a negative height stays
        // negative.
        logFont.lfHeight *= factor;
        // OnDpiChanged creates the fonts again, and a CFont must be empty before it takes a new
        // one.
        font.DeleteObject();
        font.CreateFontIndirect(&logFont);
    };
    create(m_fontMessage, m_params.hMessageFont, 1);
    create(m_fontMainInstruction, m_params.hMessageFont, 2);
    create(m_fontButtons, m_params.hButtonFont, 1);
}

void CZynMessageBoxImpl::CalcMetrics()
{
    // Each part is measured in units of its own font, so a larger button font makes larger buttons
    // but leaves the margins alone. The fonts must exist by now.
    CZynDialogBaseUnits dialog, message, buttons;
    dialog.Compute(m_pDialog);
    message.Compute(m_pDialog, &m_fontMessage);
    buttons.Compute(m_pDialog, &m_fontButtons);
    auto wide = [&](int value) { return dialog.UnitsToPixels(value, TRUE); };
    // Twice the usual vertical unit, which is an eighth of the font's height: with a height of 16
    // a value of 7 gives 28 pixels.
    auto high = [&](int value) { return value * dialog.cy / 4; };
    m_metrics.margins = CRect(wide(7), high(7), wide(7), high(7));
    m_metrics.buttonMargins = CRect(wide(7), dialog.UnitsToPixels(7, FALSE), wide(4), dialog.UnitsToPixels(4, FALSE));
    m_metrics.iconGap = message.UnitsToPixels(7, TRUE);
    m_metrics.buttonWidth = buttons.UnitsToPixels(50, TRUE);
    m_metrics.buttonHeight = buttons.UnitsToPixels(14, FALSE);
    m_metrics.checkHeight = message.UnitsToPixels(10, FALSE);
    m_metrics.checkSpace = dialog.UnitsToPixels(9, FALSE);
    m_metrics.buttonGap = buttons.UnitsToPixels(4, TRUE);
}

CRect CZynMessageBoxImpl::GetWorkArea(int& allowedWidth)
{
    const CRect area = CZynCommonTools::GetMonitorRectFromWindow(m_pDialog);
    // With a ratio Measure looks for a good width by itself and may use the whole screen. Without
    // one a third is the limit, 640 of 1920.
    allowedWidth = CZynMessageBox::TextWidthToHeightRatio > 0 ? area.Width() : area.Width() / 3;
    return area;
}

// Grows the width until the text is much wider than high, or there is no more room.
CSize CZynMessageBoxImpl::Measure(CDC& dc, const CString& text, UINT format, int from, int to)
{
    const int ratio = std::clamp(CZynMessageBox::TextWidthToHeightRatio, 0, 20);
    constexpr int step = 5, limit = 32676;
    // Without a ratio it starts at the limit and measures once. Otherwise it begins at the wanted
    // width, but at least at 1, and ends at the limit at the latest, since the width grows with
    // each turn.
    for (int width = ratio > 0 ? std::max(std::min(from, to), 1) : to;; width += step) {
        CRect rect(0, 0, std::min(width, to), limit);
        dc.DrawText(text, rect, format | DT_CALCRECT | DT_NOPREFIX);
        // With a ratio of 4 a text 60 high is taken once it is wider than 240.
        if (width >= to || (ratio > 0 && rect.Height() * ratio < rect.Width()))
            return rect.Size();
    }
}

// A word that is longer than the screen is wide, such as a path, is broken anywhere. Gives the style for that.
static DWORD BreakWords(CDC& dc, const CString& text, int width, CSize& size)
{
    // The font of the text must be selected in the DC. A text that fits keeps its size and needs
    // no extra style.
    if (size.cx <= width)
        return 0;
    CRect rect(0, 0, width, 0);
    // DT_EDITCONTROL here and SS_EDITCONTROL in the control go together: the text is drawn with
    // the line breaks it was measured with.
    dc.DrawText(text, rect, DT_CALCRECT | DT_NOPREFIX | DT_EXPANDTABS | DT_WORDBREAK | DT_EDITCONTROL);
    size = rect.Size();
    return SS_EDITCONTROL;
}

// The beginning that has room, with dots for the rest.
static CString CutToHeight(CDC& dc, const CString& text, CSize room, UINT format)
{
    const auto cut = [&](int count) {
        // A cut may not fall within a surrogate pair. A character stored as D83D DE00 and cut
        // after its first half loses that half as well.
        if (count > 0 && (text[count - 1] & 0xFC00) == 0xD800)
            --count;
        return text.Left(count) + u"\u2026";
    };
    int fits = 0, tooMany = text.GetLength();
    // Halves the range between a length that fits and one that doesn't: with 100 characters it
    // tries 50, then 25 or 75. The whole text is never tried, as it is known to be too high. If
    // not even one character has room, only the dots remain.
    while (tooMany - fits > 1) {
        const int count = (fits + tooMany) / 2;
        CRect rect(0, 0, room.cx, 0);
        dc.DrawText(cut(count), rect, format | DT_CALCRECT | DT_NOPREFIX | DT_EXPANDTABS | DT_WORDBREAK);
        (rect.Height() <= room.cy ? fits : tooMany) = count;
    }
    return cut(fits);
}

CSize CZynMessageBoxImpl::MeasureMessageText(CDC& dc, int captionWidth, int allowedWidth)
{
    // Without bWrapText lines end only where the text itself has a line break.
    const UINT format = DT_EXPANDTABS | (m_params.bWrapText ? UINT(DT_WORDBREAK) : 0);
    return Measure(dc, m_strText, format, captionWidth, allowedWidth);
}

// --- Buttons

void CZynMessageBoxImpl::AddButtons()
{
    m_arButtons.clear(); // from the time before, if the box is shown again
    m_nNextButton = 0;
    m_bCanCancel = FALSE;
    const DWORD set = m_params.dwStyle & ButtonMask;
    if (!m_params.bNoStandardButtons) {
        if (set < std::size(buttonSets))
            for (UINT id : buttonSets[set])
                AddButton(id, nullptr);
        if (m_params.dwStyle & MB_HELP)
            AddButton(IDHELP, nullptr);
    }
    // The caller's own buttons follow the standard ones and MB_HELP, and the default button is
    // counted through all of them. An id of 0 is an empty place.
    for (int i = 0; i < 4; ++i)
        if (m_params.nButtonID[i])
            AddButton(m_params.nButtonID[i], m_params.lpszButtonText[i]);
    // With a single button there is only one way to answer, so Escape and the close button may
    // give it, too.
    if (m_arButtons.size() == 1 && set == MB_OK)
        m_bCanCancel = TRUE;
}

static CString GetCountdownFormat()
{
    const CString& format = CZynMessageBox::CountdownFormat;
    return format.IsEmpty() ? CString(u" (%d)") : format;
}

void CZynMessageBoxImpl::AddButton(UINT id, LPCTSTR chars)
{
    // The caller's text goes first, then the table, in which the search stops taking texts once
    // one is found. An unknown id without a text gives a blank button.
    CString text = LoadText(chars, CZynUILanguageManager::CommandLabel);
    for (const StandardButton& standard : standardButtons)
        if (text.IsEmpty() && standard.id == id)
            text = LoadText(standard.text, CZynUILanguageManager::CommandLabel);
    m_arButtons.push_back(std::make_unique<CZynButtonMB>());
    CZynButtonMB& button = *m_arButtons.back();
    // The button is in the list already, so the last index is its own.
    const bool isDefault = int(m_arButtons.size()) - 1 == m_nDefault;
    // Only the place in the row counts here. PlaceButtons gives the height in the window later,
    // when the content has been measured.
    CRect rect(CPoint(m_nNextButton, 0), CSize(m_metrics.buttonWidth, m_metrics.buttonHeight));
    button.Create(text, WS_CHILD | WS_VISIBLE | WS_TABSTOP | (isDefault ? BS_DEFPUSHBUTTON : BS_PUSHBUTTON), rect,
                  m_pDialog, id);
    button.SetFont(&m_fontButtons);
    button.useTheme = !m_params.bNoThemedLook;

    CClientDC dc(m_pDialog);
    CZynFontSelector font(dc, &m_fontButtons);
    const int margin = CZynCommonTools::ScaleByDpi(7, m_pDialog), widest = CZynCommonTools::ScaleByDpi(512, m_pDialog);
    int width = TextWidth(dc, Plain(text));
    // Leaves room for the countdown behind the label. The first number is the highest, so those
    // that follow have no more digits.
    if (id == CZynMessageBox::CountdownButtonId && CZynMessageBox::CountdownSeconds > 0) {
        CString seconds;
        seconds.Format(GetCountdownFormat(), CZynMessageBox::CountdownSeconds);
        width += TextWidth(dc, seconds);
    }
    // At 96 DPI the margin is 7 on each side. In a button 75 wide, a label of 70 exceeds the 61
    // between the margins, so the button becomes 84 wide. Beyond 512 the label is cut and the
    // tooltip shows all of it.
    if (width > rect.Width() - 2 * margin) {
        if (width > widest) {
            width = widest;
            button.SetTooltip(Plain(text));
        }
        rect.right = rect.left + width + 2 * margin;
        button.MoveWindow(rect);
    }
    // The gap is counted behind the last button, too; GetButtonsWidth takes it off again.
    m_nNextButton = rect.right + m_metrics.buttonGap;
    if (id == IDCANCEL)
        m_bCanCancel = TRUE;
}

// --- Layout

BOOL CZynMessageBoxImpl::CreateMessageTextControl(CRect rect, DWORD style)
{
    if (!m_wndText.Create(m_strText, style, rect, m_pDialog))
        return FALSE;
    m_wndText.SetFont(&m_fontMessage);
    return TRUE;
}

// The main instruction is at the top, below it icon and text, then the check box, then the row of buttons.
void CZynMessageBoxImpl::Layout()
{
    // The order matters: the styles decide how children are mirrored, the metrics need the fonts,
    // the buttons need the metrics, and the content can't be measured before the width of the
    // button row is known.
    ApplyStyle();
    CreateFonts();
    CalcMetrics();
    AddButtons();
    const Metrics& m = m_metrics;
    const ContentSize content = MeasureContent();
    LayoutColumn column{m.margins.left, m.margins.left + content.width, m.margins.top};
    PlaceTexts(content, column);
    PlaceCheckBox(column, content.indent);

    const BOOL band = UseButtonBand();
    const CRect& around = band ? m.buttonMargins : m.margins; // the buttons
    const int right = column.right + m.margins.right;
    // In a band the space above the buttons is used below them, too. With the column ending at
    // 100, a bottom margin of 28, a band margin of 14 and buttons 28 high, the buttons begin at
    // 142 and the band reaches from 128 to 184.
    const int top = column.y + m.margins.bottom + (band ? around.top : 0);
    const int bottom = top + m.buttonHeight + (band ? around.top : around.bottom);
    PlaceButtons(right - around.right, top);
    m_rectBand = band ? CRect(0, top - around.top, right, bottom) : CRect(0, 0, 0, 0);

    // So far this is the client area; SetWindowPos wants the size with caption and border.
    CRect window(0, 0, right, bottom);
    CZynSystemInfo::AdjustWindowRectForDpi(window, m_pDialog->GetStyle() | WS_CAPTION, FALSE, m_pDialog->GetExStyle(),
                                           CZynCommonTools::GetDpiForWindow(m_pDialog));
    m_pDialog->SetWindowPos(nullptr, 0, 0, window.Width(), window.Height(), SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
    EnableClose(m_bCanCancel);
}

void CZynMessageBoxImpl::ApplyStyle()
{
    const DWORD style = m_params.dwStyle;
    // Has to be set before the controls are created, since children take the mirrored layout from
    // their parent at that time.
    if (style & MB_RTLREADING)
        m_pDialog->ModifyStyleEx(0, WS_EX_LAYOUTRTL);
    if (style & MB_TOPMOST)
        m_pDialog->SetWindowPos(&CWnd::wndTopMost, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    if (style & MB_SETFOREGROUND)
        ::SetForegroundWindow(m_pDialog->m_hWnd);
    m_pDialog->SetWindowText(m_strCaption);
}

CZynMessageBoxImpl::ContentSize CZynMessageBoxImpl::MeasureContent()
{
    const Metrics& m = m_metrics;
    ContentSize content;
    content.icon = GetIconSize();
    content.indent = content.icon.cx ? content.icon.cx + m.iconGap : 0;
    int allowed = 0;
    const CRect area = GetWorkArea(allowed);
    // From here on it is the room for the text beside the icon.
    allowed -= m.margins.left + m.margins.right + content.indent;

    CClientDC dc(m_pDialog);
    const int caption = MeasureCaption(dc, area.Width());
    const int widest = area.Width() * 9 / 10 - m.margins.left - m.margins.right;
    // The least width: the row of buttons, a tenth of the screen, and the caption as far as the
    // text may go.
    content.width = std::max(
        {GetButtonsWidth(), area.Width() / 10 - int(m.margins.left + m.margins.right), std::min(caption, allowed)});
    if (!m_strMainInstruction.IsEmpty()) {
        CZynFontSelector font(dc, &m_fontMainInstruction);
        const UINT format = m_params.bWrapMainInstruction ? UINT(DT_WORDBREAK) : 0;
        const CSize line = dc.GetTextExtent(m_strMainInstruction);
        // Start and limit are the same, so the ratio isn't looked for and the instruction is
        // measured once at full width.
        content.main = line.cx <= allowed ? line : Measure(dc, m_strMainInstruction, format, allowed, allowed);
        if (m_params.bWrapMainInstruction)
            content.mainBreaks = BreakWords(dc, m_strMainInstruction, widest, content.main);
        content.mainGap = line.cy / 2;
    }
    CZynFontSelector font(dc, &m_fontMessage);
    content.text = m_strText.IsEmpty() ? CSize(0, 0) : dc.GetTextExtent(m_strText);
    // GetTextExtent knows neither line breaks nor tabs. A text with either, or one too wide for a
    // line, is measured by DrawText instead.
    if (content.text.cx > std::max<int>(content.main.cx, allowed) || m_strText.FindOneOf(u"\r\n\t") >= 0)
        content.text = MeasureMessageText(dc, caption, allowed);
    // A single word may make the box wider than the text is otherwise allowed to be, up to nine
    // tenths of the screen.
    if (m_params.bWrapText)
        content.textBreaks = BreakWords(dc, m_strText, widest - content.indent, content.text);
    KeepOnScreen(dc, content, allowed, widest - content.indent);
    content.width = std::max({content.width, int(content.text.cx) + content.indent, int(content.main.cx)});
    if (m_params.bHasCheckBox)
        content.width =
            std::max(content.width, TextWidth(dc, Plain(m_strCheckBox)) + 3 * m.checkHeight + content.indent);
    // Where the buttons make the box wider, the texts take fewer lines.
    const int beside = content.width - content.indent;
    // A text measured at 600 may need fewer lines at 800. The smaller height is taken, so this
    // never makes the box higher. Texts that were cut or broken within words keep what was worked
    // out for them.
    if (m_params.bWrapText && !content.textBreaks && !content.isCut && content.text.cy)
        content.text.cy = std::min(content.text.cy, MeasureMessageText(dc, beside, beside).cy);
    if (m_params.bWrapMainInstruction && !content.mainBreaks && content.main.cy) {
        CZynFontSelector font(dc, &m_fontMainInstruction);
        const CSize main = Measure(dc, m_strMainInstruction, DT_WORDBREAK, content.width, content.width);
        content.main.cy = std::min(content.main.cy, main.cy);
    }
    return content;
}

// A message for which the screen is too low takes more of its width. What still has no room is left out, for the
// buttons stand below.
void CZynMessageBoxImpl::KeepOnScreen(CDC& dc, ContentSize& content, int width, int widest)
{
    const Metrics& m = m_metrics;
    CRect frame(0, 0, 0, 0);
    CZynSystemInfo::AdjustWindowRectForDpi(frame, m_pDialog->GetStyle() | WS_CAPTION, FALSE, m_pDialog->GetExStyle(),
                                           CZynCommonTools::GetDpiForWindow(m_pDialog));
    // Space for the separator is counted even where there is none, so the estimate is rather too
    // high than too low.
    const int check = m_params.bHasCheckBox ? 2 * m.checkSpace + m.checkHeight : 0;
    const int others = frame.Height() + m.margins.top + content.main.cy + content.mainGap + check + m.margins.bottom +
                       2 * m.buttonMargins.top + m.buttonHeight;
    const int line = std::max<int>(dc.GetTextExtent(u"X").cy, 1);
    // On a screen 1080 high, with 300 for all else and lines of 20, there are 39 lines, a room of
    // 780. Three lines are kept even where the rest leaves none.
    const int lines = (CZynCommonTools::GetMonitorRectFromWindow(m_pDialog).Height() - others) / line;
    const int room = std::max(lines, 3) * line;
    while (m_params.bWrapText && !content.textBreaks && content.text.cy > room && width < widest) {
        // Each turn adds a tenth of the widest, but at least 1, so the loop reaches its end even
        // on a tiny screen.
        width = std::min(width + std::max(widest / 10, 1), widest);
        content.text = MeasureMessageText(dc, width, width);
    }
    // Only noted here; PlaceTexts shortens the text once the control has its final size.
    content.isCut = content.text.cy > room;
    content.text.cy = std::min<int>(content.text.cy, room);
}

int CZynMessageBoxImpl::MeasureCaption(CDC& dc, int available)
{
    CZynFontSelector font(dc, CZynCommonTools::GetRegularFont(m_pDialog));
    const CSize size = dc.GetTextExtent(m_strCaption);
    const int width = size.cx + 2 * size.cy, percent = CZynMessageBox::MaxCaptionWidthPercent;
    // A limit of 1 to 99 percent applies, others mean none: 60 percent of 1920 lets the caption
    // ask for 1152 at most.
    return percent > 0 && percent < 100 ? std::min(width, available * percent / 100) : width;
}

int CZynMessageBoxImpl::GetButtonsWidth() const
{
    // Without buttons the gap alone would give a negative width.
    return std::max(0, m_nNextButton - m_metrics.buttonGap);
}

void CZynMessageBoxImpl::PlaceTexts(const ContentSize& content, LayoutColumn& column)
{
    const BOOL isMirrored = (m_pDialog->GetExStyle() & WS_EX_LAYOUTRTL) != 0; // the text begins at the right by itself
    // In a mirrored window SS_LEFT begins at the right already; SS_RIGHT would send the text to
    // the left.
    const DWORD style = WS_CHILD | WS_VISIBLE | SS_NOPREFIX | (m_bRightAlign && !isMirrored ? SS_RIGHT : SS_LEFT);
    // Without an instruction the control isn't created, which is why its handle is tested
    // elsewhere.
    if (content.main.cy) {
        m_wndMainInstruction.Create(m_strMainInstruction,
                                    style | content.mainBreaks | (m_params.bWrapMainInstruction ? 0 : SS_ENDELLIPSIS),
                                    column.Add(content.main.cy), m_pDialog);
        m_wndMainInstruction.SetFont(&m_fontMainInstruction);
        column.y += content.mainGap;
    }
    // The taller of icon and text gives the height; the text stands in the middle of the icon.
    const CRect place = column.Add(std::max(content.icon.cy, content.text.cy));
    m_rectIcon = CRect(place.TopLeft(), content.icon);
    // Beside an icon of 32 a text 16 high begins 8 lower; a text higher than the icon begins at
    // the top.
    const int textTop = place.top + std::max<int>(0, (content.icon.cy - content.text.cy) / 2);
    // Slightly wider than measured, so the control has no less room for its lines than DrawText
    // had.
    const CRect text(place.left + content.indent, textTop, place.right + CZynCommonTools::ScaleByDpi(2, m_pDialog),
                     textTop + content.text.cy);
    CreateMessageTextControl(text, style | content.textBreaks);
    // Only the control gets the shortened text. m_strText stays whole, and so does what is copied
    // to the clipboard.
    if (content.isCut && m_wndText.m_hWnd) {
        CClientDC dc(m_pDialog);
        CZynFontSelector font(dc, &m_fontMessage);
        m_wndText.SetWindowText(CutToHeight(dc, m_strText, text.Size(), content.textBreaks ? UINT(DT_EDITCONTROL) : 0));
    }
}

void CZynMessageBoxImpl::PlaceCheckBox(LayoutColumn& column, int indent)
{
    // -1 means that there is no separator; Paint and OnDpiChanged go by that.
    m_nSeparator = -1;
    if (!m_params.bHasCheckBox)
        return;
    column.y += m_metrics.checkSpace;
    if (m_params.bCheckBoxSeparator) {
        m_nSeparator = column.y;
        column.y += m_metrics.checkSpace;
    }
    CRect place = column.Add(m_metrics.checkHeight);
    place.left += indent;
    m_wndCheckBox.Create(m_strCheckBox, WS_CHILD | WS_VISIBLE | WS_TABSTOP | BS_AUTOCHECKBOX, place, m_pDialog,
                         CheckBoxId);
    m_wndCheckBox.SetFont(&m_fontMessage);
    m_wndCheckBox.useTheme = !m_params.bNoThemedLook;
    m_wndCheckBox.SetCheck(m_params.bCheckBoxChecked);
    // Tab goes from it to the buttons.
    m_wndCheckBox.SetWindowPos(&CWnd::wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
}

// So far they stand side by side from the left.
void CZynMessageBoxImpl::PlaceButtons(int right, int top)
{
    // With a right edge of 400 and a row 158 wide, each button moves by 242, which keeps their
    // order and gaps.
    const int shift = right - GetButtonsWidth();
    for (auto& button : m_arButtons) {
        CRect place;
        button->GetWindowRect(place);
        m_pDialog->ScreenToClient(place);
        button->SetWindowPos(nullptr, place.left + shift, top, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    }
}

void CZynMessageBoxImpl::EnableClose(BOOL enable)
{
    // This is for the close command alone. Escape still arrives as IDCANCEL, and OnButton turns it
    // down.
    if (CMenu* menu = m_pDialog->GetSystemMenu(FALSE))
        menu->EnableMenuItem(SC_CLOSE, MF_BYCOMMAND | (enable ? MF_ENABLED : MF_GRAYED));
    m_pDialog->GetDialogSupport()->UpdateCaption(TRUE, FALSE);
}

BOOL CZynMessageBoxImpl::InitDialog()
{
    CZynDpiContextScope dpi(m_pDialog);
    Layout();
    // With DS_NOIDLEMSG the owner gets no WM_ENTERIDLE while the box waits.
    if (m_params.bNoIdleMessage || SystemInfo().m_pModalHost)
        m_pDialog->ModifyStyle(0, DS_NOIDLEMSG);
    // Comes after Layout, which has given the window its final size. Mode 2 centres on the owner.
    if (m_params.nCenterMode)
        m_pDialog->CenterWindow(m_params.nCenterMode == 2 ? CWnd::FromHandle(m_hwndOwner) : nullptr);
    ::MessageBeep(m_params.dwStyle & IconMask);
    return TRUE;
}

void CZynMessageBoxImpl::FinishInit()
{
    // AddButtons has read these for the width of the button, so they can't be cleared before the
    // layout. Cleared here, they don't reach the next box, even one that opens while this one
    // stands.
    const UINT countdownId = std::exchange(CZynMessageBox::CountdownButtonId, 0);
    const int seconds = std::exchange(CZynMessageBox::CountdownSeconds, 0);
    // Has to be copied before the static one is emptied.
    const CString format = GetCountdownFormat();
    CZynMessageBox::CountdownFormat.Empty();
    for (size_t i = 0; i < m_arButtons.size(); ++i) {
        CZynButtonMB& button = *m_arButtons[i];
        if (int(i) == m_nDefault && !TakeFocus(&button))
            return;
        if (countdownId && seconds > 0 && UINT(button.GetDlgCtrlID()) == countdownId) {
            // The painting may run code that destroys the box. After that no member may be
            // touched, so the method leaves at once.
            const CZynWindowGuard guard(m_pDialog);
            button.DisableTemporarily(seconds, format); // paints it, which asks the owner
            if (!guard.IsAlive())
                return;
            // Closing would give the very answer that has to wait, so it is locked as well. With a
            // countdown on another button the box can still be cancelled.
            if (m_bCanCancel && (countdownId == IDCANCEL || m_arButtons.size() == 1)) {
                m_bCloseCountsDown = TRUE;
                EnableClose(FALSE);
            }
        }
    }
}

LRESULT CZynMessageBoxImpl::OnCountdownEnd(WPARAM, LPARAM)
{
    // The flag is taken back with the test, so only a countdown that locked the close button
    // unlocks it.
    if (std::exchange(m_bCloseCountsDown, FALSE))
        EnableClose(TRUE);
    return 0;
}

void CZynMessageBoxImpl::OnDpiChanged(UINT dpi)
{
    // The positions are scaled by the step from the old DPI to the new one: an icon at 20 goes
    // from 96 to 144 DPI and stands at 30.
    const UINT before = std::exchange(m_nDpi, dpi);
    LoadIcon();
    m_rectIcon = CRect(CPoint(CZynCommonTools::ScaleByDpiRatio(m_rectIcon.left, before, dpi),
                              CZynCommonTools::ScaleByDpiRatio(m_rectIcon.top, before, dpi)),
                       GetIconSize());
    if (m_nSeparator >= 0)
        m_nSeparator = CZynCommonTools::ScaleByDpiRatio(m_nSeparator, before, dpi);
    CreateFonts();
    CalcMetrics();
    // The buttons have been moved by the time this runs, so the band is laid around the place
    // where the first one really is instead of being scaled, which could differ by rounding.
    if (!m_rectBand.IsRectEmpty() && !m_arButtons.empty()) {
        CRect button;
        m_arButtons[0]->GetWindowRect(button);
        m_pDialog->ScreenToClient(button);
        m_rectBand.top = button.top - m_metrics.buttonMargins.top;
        m_rectBand.bottom = button.bottom + m_metrics.buttonMargins.top;
    }
    if (m_wndMainInstruction.m_hWnd)
        m_wndMainInstruction.SetFont(&m_fontMainInstruction);
    for (CWnd* text : {static_cast<CWnd*>(&m_wndText), static_cast<CWnd*>(&m_wndCheckBox)})
        if (text->m_hWnd)
            text->SetFont(&m_fontMessage);
    for (auto& button : m_arButtons)
        button->SetFont(&m_fontButtons);
    m_pDialog->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN | RDW_UPDATENOW);
}

// --- Answers

void CZynMessageBoxImpl::OnButton(UINT id)
{
    if (id == IDHELP) {
        SendHelp();
        return;
    }
    // Escape and the close button arrive as IDCANCEL, too, and have no effect while the box can't
    // be cancelled or the countdown runs.
    if (id == CheckBoxId || (id == IDCANCEL && (!m_bCanCancel || m_bCloseCountsDown)))
        return;
    // A checked box gives the id of the answer, so the caller can remember which one was meant; 0
    // means not checked.
    if (m_params.pCheckBoxResult)
        *m_params.pCheckBoxResult = m_wndCheckBox.m_hWnd && m_wndCheckBox.GetCheck() ? int(id) : 0;
    // Escape in a box with nothing but OK arrives as IDCANCEL, but the caller is told IDOK.
    if (m_arButtons.size() == 1 && (m_params.dwStyle & ButtonMask) == MB_OK && !m_params.bNoStandardButtons)
        id = IDOK;
    // Kept in a local, for after OnClose the window may be gone, and the members must not be read
    // before that is known.
    const HWND hwnd = m_pDialog->m_hWnd;
    OnClose(id); // whoever hears of it may take the box away
    if (::IsWindow(hwnd))
        m_pDialog->EndDialog(int(id));
}

void CZynMessageBoxImpl::SendHelp()
{
    // Help goes to one receiver only: with a context id as WM_COMMANDHELP to the dialog, otherwise
    // to the callback, and without one to the owner as WM_HELP.
    if (m_params.dwContextHelpId) {
        m_pDialog->SendMessage(WM_COMMANDHELP, 0, LPARAM(m_params.dwContextHelpId));
        return;
    }
    HELPINFO info{};
    info.cbSize = sizeof info;
    info.iContextType = HELPINFO_WINDOW;
    info.iCtrlId = int(m_pDialog->GetDlgCtrlID());
    info.hItemHandle = m_pDialog->m_hWnd;
    if (m_params.lpfnMsgBoxCallback)
        m_params.lpfnMsgBoxCallback(&info);
    else if (m_hwndOwner)
        ::SendMessageW(m_hwndOwner, WM_HELP, 0, LPARAM(&info));
}

LRESULT CZynMessageBoxImpl::OnGetDefaultId(WPARAM, LPARAM)
{
    // The answer to the question which button Enter presses: the id in the low word, DC_HASDEFID
    // in the high one. 0 means that there is none.
    for (auto& button : m_arButtons)
        if (button->isDefault && (button->GetStyle() & WS_VISIBLE))
            return MAKELONG(button->GetDlgCtrlID(), DC_HASDEFID);
    return 0;
}

LRESULT CZynMessageBoxImpl::OnSetDefaultId(WPARAM id, LPARAM)
{
    // A single button keeps its mark, whatever is asked.
    if (m_arButtons.size() < 2)
        return TRUE;
    // Only buttons whose state changes are touched. An id that no button has takes the mark from
    // all of them.
    for (auto& button : m_arButtons)
        if (const BOOL is = UINT(button->GetDlgCtrlID()) == id; is != button->isDefault)
            button->SetDefaultButton(is);
    return TRUE;
}

BOOL CZynMessageBoxImpl::TranslateKey(const MSG* msg)
{
    // A negative key state means that Ctrl is down. Ctrl+C and Ctrl+Insert copy the box; all else
    // goes on to the dialog.
    if (msg->message != WM_KEYDOWN || ::GetKeyState(VK_CONTROL) >= 0 ||
        (msg->wParam != 'C' && msg->wParam != VK_INSERT))
        return FALSE;
    CopyToClipboard();
    return TRUE;
}

BOOL CZynMessageBoxImpl::CopyToClipboard()
{
    // Plain text in the manner of the system's message box: caption, texts and buttons between
    // dashed lines, with the buttons as [ Yes ] [ No ] and the check box as [X] or [ ].
    const CString end = u"\r\n", line = u"---------------------------" + end;
    CString text = line + m_strCaption + end + line;
    if (!m_strMainInstruction.IsEmpty())
        text += m_strMainInstruction + end + end;
    text += m_strText + end + line;
    if (m_wndCheckBox.m_hWnd)
        text += (m_wndCheckBox.GetCheck() ? u"[X] " : u"[ ] ") + Plain(m_strCheckBox) + end + line;
    for (auto& button : m_arButtons) {
        CString label;
        button->GetWindowText(label);
        text += u"[ " + Plain(label) + u" ] ";
    }
    text += end + line;

    return CZynClipboard(m_pDialog->m_hWnd).PutText(text);
}

// --- Painting

BOOL CZynMessageBoxImpl::UseButtonBand()
{
    // Layout asks this once and keeps the answer in m_rectBand; painting goes by that rectangle.
    if (m_params.bNoThemedLook)
        return TRUE;
    return m_params.bUseButtonBand && !SystemInfo().IsHighContrastMode() && Theme().IsMessageBoxSkinned();
}

void CZynMessageBoxImpl::Paint(CDC* dc)
{
    DrawIcon(dc);
    if (m_nSeparator < 0)
        return;
    CRect line;
    m_pDialog->GetClientRect(line);
    // Two pixels high for the plain look, a dark line above a light one. The themed separator
    // takes one of them.
    line = CRect(m_metrics.margins.left, m_nSeparator, line.right - m_metrics.margins.right, m_nSeparator + 2);
    if (m_params.bNoThemedLook) {
        dc->Draw3dRect(line, SystemInfo().m_clrBtnShadow, SystemInfo().m_clrBtnHilite);
        return;
    }
    line.bottom--;
    Theme().DrawControlSeparator(dc, m_pDialog, line, TRUE);
}

void CZynMessageBoxImpl::EraseBackground(CDC* dc)
{
    CRect client;
    m_pDialog->GetClientRect(client);
    const bool isThemed = !m_params.bNoThemedLook;
    // Where the theme doesn't fill the background, the window colour does, so the area is never
    // left unpainted.
    if (!isThemed || !m_pDialog->FillBackground(dc, client))
        dc->FillRect(client, &SystemInfo().m_brWindow);
    if (m_rectBand.IsRectEmpty())
        return;
    CRect band = m_rectBand;
    // Only the top is taken from the layout. Right and bottom come from the client area, so no
    // strip stays open at the edges if the window has another size than planned.
    band.right = client.right;
    band.bottom = client.bottom;
    if (isThemed)
        Theme().DrawDialogButtonArea(dc, m_pDialog, band);
    else
        dc->FillRect(band, &SystemInfo().m_brBtnFace);
}

HBRUSH CZynMessageBoxImpl::ColorText(CDC* dc, const CWnd* text)
{
    // Transparent text and an empty brush let the dialog's own background show behind the text.
    dc->SetBkMode(TRANSPARENT);
    if (text == &m_wndMainInstruction)
        dc->SetTextColor(m_params.bNoThemedLook ? SystemInfo().m_clrHotLinkText
                                                : Theme().GetMainInstructionColor(m_pDialog));
    return HBRUSH(::GetStockObject(NULL_BRUSH));
}

// --- The dialog

IMPLEMENT_DYNCREATE(CZynMessageBox, CZynDialog)

BEGIN_MESSAGE_MAP(CZynMessageBox, CZynDialog)
ON_WM_PAINT()
ON_WM_ERASEBKGND()
ON_WM_CTLCOLOR()
ON_WM_HELPINFO()
ON_MESSAGE(DM_GETDEFID, &CZynMessageBox::OnGetDefaultId)
ON_MESSAGE(DM_SETDEFID, &CZynMessageBox::OnSetDefaultId)
ON_MESSAGE(WM_DPICHANGED, &CZynMessageBox::OnDpiChangedMessage)
ON_REGISTERED_MESSAGE(ZYLM_ENABLE_TEMP_DISABLED_BTN, &CZynMessageBox::OnCountdownEnd)
END_MESSAGE_MAP()

CZynMessageBox::~CZynMessageBox()
{
    if (m_hCopyIcon)
        ::DestroyIcon(m_hCopyIcon);
}

CZynMessageBox::CZynMessageBox(const ZYN_MSGBOXPARAMS* params)
    : CZynDialog(IDD_MESSAGE_BOX, params && params->hwndOwner ? CWnd::FromHandle(params->hwndOwner) : nullptr),
      CZynMessageBoxImpl(this, params)
{
    m_bPreferLibraryResources = TRUE;
    m_bCancelCapture = TRUE;
    EnableDragClientArea();
    // A box created by its runtime class has no parameters yet; for it SetParams does this later.
    if (params)
        Initialize();
}

BOOL CZynMessageBox::OnInitDialog()
{
    ModifyStyle(WS_MINIMIZEBOX | WS_MAXIMIZEBOX, 0);
    CZynCommonTools::RemoveSizingCommands(this);
    // The controls and the final size are there before the base class sets up the dialog.
    // FinishInit comes last, as it moves the focus and may lose the window.
    InitDialog();
    CZynDialog::OnInitDialog();
    UpdateCaptionButtons();
    FinishInit();
    // Focus or countdown may have ended the box already, so there is nothing left to show.
    if (!m_hWnd)
        return TRUE;
    if (ShowImmediately) {
        ShowWindow(SW_SHOWNORMAL);
        UpdateWindow();
    }
    // TRUE lets the dialog manager choose the focus. FALSE is needed once a control of the box has
    // it, or the default button would lose it again.
    return ::GetFocus() == nullptr || ::GetParent(::GetFocus()) != m_hWnd;
}

void CZynMessageBox::UpdateCaptionButtons()
{
    CZynDialogSupport* support = GetDialogSupport();
    // Taken away first, so a second call doesn't add the copy button twice and the old icon is out
    // of use before it is destroyed below.
    support->RemoveCustomCaptionButtons();
    if (!ShowCopyButton)
        return;
    CZynImageStrip image;
    image.m_sizeImage = CSize(16, 16);
    {
        const CZynResourceScope resources;
        image.Load(IDR_ZYN_COPY);
    }
    image.MapTo3DColors(FALSE, RGB(0, 0, 0), Theme().GetDialogIconColor());
    if (m_hCopyIcon)
        ::DestroyIcon(m_hCopyIcon);
    m_hCopyIcon = image.ExtractIcon(0, CZynCommonTools::GetSmallIconSize(this));
    support->AddCaptionButton(ID_EDIT_COPY, m_hCopyIcon);
    support->UpdateCaption(TRUE, TRUE);
}

BOOL CZynMessageBox::OnCommand(WPARAM wParam, LPARAM lParam)
{
    if (LOWORD(wParam) == ID_EDIT_COPY)
        return CopyToClipboard();
    // BN_CLICKED is 0, so Enter and Escape, which come as IDOK and IDCANCEL without a notification
    // code, take this way as well. OnButton alone decides whether the box ends; the base class
    // isn't asked.
    if (HIWORD(wParam) == BN_CLICKED && LOWORD(wParam) != CheckBoxId) {
        OnButton(LOWORD(wParam));
        return TRUE;
    }
    return CZynDialog::OnCommand(wParam, lParam);
}

BOOL CZynMessageBox::PreTranslateMessage(MSG* msg)
{
    return TranslateKey(msg) || CZynDialog::PreTranslateMessage(msg);
}

void CZynMessageBox::OnPaint()
{
    CZynPaintDC dc(this);
    Paint(&dc);
}

BOOL CZynMessageBox::OnEraseBkgnd(CDC* dc)
{
    CZynDpiContextScope dpi(this);
    EraseBackground(dc);
    return TRUE;
}

HBRUSH CZynMessageBox::OnCtlColor(CDC* dc, CWnd* window, UINT ctlColor)
{
    // The base class goes first and sets its colours; ColorText then changes only what static
    // texts need.
    const HBRUSH brush = CZynDialog::OnCtlColor(dc, window, ctlColor);
    return ctlColor == CTLCOLOR_STATIC ? ColorText(dc, window) : brush;
}

BOOL CZynMessageBox::OnHelpInfo(HELPINFO*)
{
    SendHelp();
    return TRUE;
}

LRESULT CZynMessageBox::OnDpiChangedMessage(WPARAM wParam, LPARAM lParam)
{
    // The default handling moves the controls first, and OnDpiChanged reads their new places.
    // Windows scales dialogs by itself only in the second per-monitor mode, so in others nothing
    // may be adjusted here.
    const LRESULT result = Default();
    if (CZynSystemInfo::IsPerMonitorDpiAwareV2())
        OnDpiChanged(HIWORD(wParam));
    return result;
}
