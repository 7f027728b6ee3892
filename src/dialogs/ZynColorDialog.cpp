/*
 * Lets the user choose a colour on two pages or pick it from the screen, and keeps every view of
 * it in step. A page reports to CZynColorDialog::Choose, which stores the colour, updates the
 * preview and passes it to the other page. On the custom page the picture control holds the shade
 * from which the number fields are written, and m_bUpdating keeps those writes from being taken
 * for typing. Picking from the screen lays a picture of the desktop over it, captures the mouse
 * and follows the cursor until EndSelect keeps the colour or brings back the earlier one.
 */
#include "dialogs/ZynColorDialog.h"

#include <algorithm>
#include <cmath>

#include "core/ZynClipboard.h"
#include "core/ZynCommonTools.h"
#include "core/ZynResourceScope.h"
#include "core/ZynValueScope.h"
#include "dialogs/PictureButton.h"
#include "drawing/ZynSelectors.h"
#include "resources/customize/Ids.h"
#include "resources/dialogs/Ids.h"

using ColorPicker = CZynColorPickerCtrl;

namespace
{

// ReadFields returns its values in this order: hue, saturation, luminance. The shade structure has
// luminance before saturation.
constexpr int ShadeIds[] = {IDC_COLOR_HUE, IDC_COLOR_SATURATION, IDC_COLOR_LUMINANCE};
constexpr int ChannelIds[] = {IDC_COLOR_RED, IDC_COLOR_GREEN, IDC_COLOR_BLUE};

// Rounds to the nearest step: 0.5 gives 127.5 + 0.5 = 128, and 1.0 gives 255.
int ToField(double component)
{
    return std::min(int(component * 255 + 0.5), 255);
}

double FromField(int value)
{
    return std::min((value + 0.5) / 255, 1.0);
}

// Called for each top-level window of the thread; adds the rectangle of one that can be seen to
// the region. TRUE keeps the enumeration going.
BOOL CALLBACK AddPlace(HWND hwnd, LPARAM region)
{
    CRect rect;
    if (::IsWindowVisible(hwnd) && !::IsIconic(hwnd) && ::GetWindowRect(hwnd, rect)) {
        CRgn place;
        place.CreateRectRgnIndirect(rect);
        auto* all = reinterpret_cast<CRgn*>(region);
        all->CombineRgn(all, &place, RGN_OR);
    }
    return TRUE;
}

// Some desktops show a program nothing but black outside its own windows.
BOOL IsBlackOutside(const CRgn& own, CDC& picture, const CRect& screen)
{
    // Looks at every 16th pixel of every 16th row, since GetPixel is slow. The picture counts from
    // 0 but the region is in screen coordinates, hence the offset: with a left edge of -1920, x =
    // 0 is tested as -1920.
    constexpr int Step = 16;
    for (int y = 0; y < screen.Height(); y += Step)
        for (int x = 0; x < screen.Width(); x += Step)
            if (picture.GetPixel(x, y) && !own.PtInRegion(x + screen.left, y + screen.top))
                return FALSE;
    return TRUE;
}

// Whether the dialog that a colour is chosen for follows the theme
bool IsThemed(CWnd* window)
{
    // Goes up through the parents, because the window that asks may be a control deep inside the
    // themed dialog.
    for (; AfxGetSafeHwnd(window); window = window->GetParent())
        if (auto* host = CZynDialogHost::Of(window); host && host->GetDialogSupport()->IsThemedLook())
            return true;
    return false;
}

}

// --- The page with colours to choose from

IMPLEMENT_DYNAMIC(CZynColorPage1, CZynPropertyPage)

BEGIN_MESSAGE_MAP(CZynColorPage1, CZynPropertyPage)
ON_CONTROL_RANGE(BN_CLICKED, IDC_COLOR_GRAYS, IDC_COLOR_CELLS, &CZynColorPage1::OnPicked)
ON_CONTROL(BN_DOUBLECLICKED, IDC_COLOR_CELLS, &CZynColorPage1::OnPickedFinally)
ON_CONTROL(BN_DOUBLECLICKED, IDC_COLOR_GRAYS, &CZynColorPage1::OnPickedFinally)
END_MESSAGE_MAP()

CZynColorPage1::CZynColorPage1(CZynColorDialog& dialog) : CZynPropertyPage(IDD_COLOR_STANDARD), m_dialog(dialog)
{
    m_cells.SetType(ColorPicker::Honeycomb);
    m_grays.SetType(ColorPicker::GrayRow);
    m_cells.m_pNeighbour = &m_grays;
    m_grays.m_pNeighbour = &m_cells;
}

void CZynColorPage1::DoDataExchange(CDataExchange* dx)
{
    CZynPropertyPage::DoDataExchange(dx);
    DDX_Control(dx, IDC_COLOR_CELLS, m_cells);
    DDX_Control(dx, IDC_COLOR_GRAYS, m_grays);
}

// The dialog calls this before the page has a window, so the controls must be able to take a
// colour before they are created.
void CZynColorPage1::SetColor(COLORREF color)
{
    m_cells.SetColor(color);
    m_grays.SetColor(color);
}

void CZynColorPage1::OnPicked(UINT id)
{
    const COLORREF color = (id == IDC_COLOR_CELLS ? m_cells : m_grays).GetColor();
    // Goes to both controls, so that the one that wasn't clicked doesn't keep an old choice.
    // Choose then leaves this page out.
    SetColor(color);
    m_dialog.Choose(color, this);
}

void CZynColorPage1::OnPickedFinally()
{
    // Posted rather than sent, so that the control finishes handling its double click before the
    // dialog closes as if by OK.
    m_dialog.PostMessage(WM_COMMAND, IDOK);
}

// --- The page for any colour

IMPLEMENT_DYNAMIC(CZynColorPage2, CZynPropertyPage)

BEGIN_MESSAGE_MAP(CZynColorPage2, CZynPropertyPage)
ON_CONTROL_RANGE(BN_CLICKED, IDC_COLOR_PICKER, IDC_COLOR_PICKER, &CZynColorPage2::OnPicked)
ON_CONTROL_RANGE(BN_CLICKED, IDC_COLOR_BAR, IDC_COLOR_BAR, &CZynColorPage2::OnPicked)
ON_CONTROL(BN_DOUBLECLICKED, IDC_COLOR_PICKER, &CZynColorPage2::OnPickedFinally)
ON_CONTROL_RANGE(EN_CHANGE, IDC_COLOR_LUMINANCE, IDC_COLOR_HUE, &CZynColorPage2::OnShadeTyped)
ON_CONTROL_RANGE(EN_CHANGE, IDC_COLOR_RED, IDC_COLOR_BLUE, &CZynColorPage2::OnChannelTyped)
ON_EN_CHANGE(IDC_COLOR_HEX, &CZynColorPage2::OnHexTyped)
END_MESSAGE_MAP()

CZynColorPage2::CZynColorPage2(CZynColorDialog& dialog, int pickerType)
    : CZynPropertyPage(IDD_COLOR_CUSTOM), m_dialog(dialog)
{
    // Any type but the wheel falls back to the picture.
    m_picture.SetType(pickerType == ColorPicker::Wheel ? ColorPicker::Wheel : ColorPicker::Picture);
    m_bar.SetType(ColorPicker::LuminanceBar);
    m_bar.m_nLuminanceBarWidth = 14;
}

void CZynColorPage2::DoDataExchange(CDataExchange* dx)
{
    CZynPropertyPage::DoDataExchange(dx);
    DDX_Control(dx, IDC_COLOR_PICKER, m_picture);
    DDX_Control(dx, IDC_COLOR_BAR, m_bar);
}

BOOL CZynColorPage2::OnInitDialog()
{
    // Filling the fields raises EN_CHANGE while some are still empty or old. The flag makes the
    // handlers ignore that.
    const CZynValueScope updating(m_bUpdating, TRUE);
    CZynPropertyPage::OnInitDialog();
    // Relies on the ids of the six spin buttons being consecutive, from hue to blue.
    for (int id = IDC_COLOR_HUE_SPIN; id <= IDC_COLOR_BLUE_SPIN; ++id)
        SendDlgItemMessage(id, UDM_SETRANGE32, 0, 255);
    // Room for a # and six digits.
    SendDlgItemMessage(IDC_COLOR_HEX, EM_LIMITTEXT, 7);
    ShowFields();
    return TRUE;
}

void CZynColorPage2::SetColor(COLORREF color)
{
    m_picture.SetColor(color);
    m_bar.SetColor(color);
    ShowFields();
}

// Hands over the shade itself and not a colour made from it: a grey has no hue in RGB, so the hue
// would be lost on the way.
void CZynColorPage2::SetShade(const ColorPicker::Shade& shade)
{
    m_picture.SetHLS(shade.hue, shade.luminance, shade.saturation);
    m_bar.SetHLS(shade.hue, shade.luminance, shade.saturation);
}

// Writes the fields from m_picture, which must have the new colour by then. The group being typed
// into is left alone, or the caret would jump and a half-typed number be rewritten.
void CZynColorPage2::ShowFields(Field typed)
{
    // The dialog sets the first colour before the page is created; OnInitDialog fills the fields
    // later.
    if (!m_hWnd)
        return;
    const CZynValueScope updating(m_bUpdating, TRUE);
    const COLORREF color = m_picture.GetColor();
    const ColorPicker::Shade shade = m_picture.GetHLS();
    if (typed != ShadeFields) {
        SetDlgItemInt(IDC_COLOR_HUE, UINT(ToField(shade.hue)));
        SetDlgItemInt(IDC_COLOR_SATURATION, UINT(ToField(shade.saturation)));
        SetDlgItemInt(IDC_COLOR_LUMINANCE, UINT(ToField(shade.luminance)));
    }
    if (typed != ChannelFields) {
        SetDlgItemInt(IDC_COLOR_RED, GetRValue(color));
        SetDlgItemInt(IDC_COLOR_GREEN, GetGValue(color));
        SetDlgItemInt(IDC_COLOR_BLUE, GetBValue(color));
    }
    if (typed != HexField)
        SetDlgItemText(IDC_COLOR_HEX, CZynCommonTools::ColorToHexString(color));
}

BOOL CZynColorPage2::ReadFields(const int (&ids)[3], int (&values)[3])
{
    // The correction below raises EN_CHANGE in turn, which must not start another round.
    const CZynValueScope updating(m_bUpdating, TRUE);
    for (int i = 0; i < 3; ++i) {
        CString text;
        GetDlgItemText(ids[i], text);
        if (text.IsEmpty())
            return FALSE;
        const UINT typed = GetDlgItemInt(ids[i], nullptr, FALSE);
        // Text that is no number reads as 0. A typed 300 counts as 255, and the field is corrected
        // to show it.
        values[i] = int(std::min(typed, 255U));
        if (typed > 255) {
            SetDlgItemInt(ids[i], 255);
            SendDlgItemMessage(ids[i], EM_SETSEL, 3, 3); // typing goes on behind it
        }
    }
    return TRUE;
}

void CZynColorPage2::OnPicked(UINT id)
{
    // The control that was clicked gives its shade to both, so m_picture is up to date for the two
    // calls that follow.
    SetShade((id == IDC_COLOR_BAR ? m_bar : m_picture).GetHLS());
    ShowFields();
    m_dialog.Choose(m_picture.GetColor(), this);
}

void CZynColorPage2::OnPickedFinally()
{
    m_dialog.PostMessage(WM_COMMAND, IDOK);
}

void CZynColorPage2::OnShadeTyped(UINT)
{
    int values[3];
    if (m_bUpdating || !ReadFields(ShadeIds, values))
        return;
    // The values come as hue, saturation, luminance and are handed on as hue, luminance,
    // saturation.
    SetShade({FromField(values[0]), FromField(values[2]), FromField(values[1])});
    ShowFields(ShadeFields);
    m_dialog.Choose(m_picture.GetColor(), this);
}

void CZynColorPage2::OnChannelTyped(UINT)
{
    int values[3];
    if (m_bUpdating || !ReadFields(ChannelIds, values))
        return;
    const COLORREF color = RGB(values[0], values[1], values[2]);
    m_picture.SetColor(color);
    m_bar.SetColor(color);
    ShowFields(ChannelFields);
    m_dialog.Choose(color, this);
}

void CZynColorPage2::OnHexTyped()
{
    if (m_bUpdating)
        return;
    CString text;
    GetDlgItemText(IDC_COLOR_HEX, text);
    // Pasted text may bring spaces or the sign with it: " #FF8000" becomes "FF8000".
    text.Trim().TrimLeft(u'#');
    const COLORREF color = CZynCommonTools::StringToColor(text, TRUE, NoColor);
    if (color == NoColor) // not yet all of it
        return;
    m_picture.SetColor(color);
    m_bar.SetColor(color);
    ShowFields(HexField);
    m_dialog.Choose(color, this);
}

// --- The dialog

IMPLEMENT_DYNAMIC(CZynColorDialog, CZynDialog)

BEGIN_MESSAGE_MAP(CZynColorDialog, CZynDialog)
ON_BN_CLICKED(IDC_COLOR_SELECT, &CZynColorDialog::OnSelect)
ON_WM_MOUSEMOVE()
ON_WM_LBUTTONDOWN()
ON_WM_RBUTTONDOWN()
ON_WM_CAPTURECHANGED()
ON_MESSAGE(WM_DPICHANGED, &CZynColorDialog::OnDpiChanged)
END_MESSAGE_MAP()

CZynColorDialog::CZynColorDialog(COLORREF color, CWnd* parent, int pickerType, int page)
    : CZynDialog(IDD_COLOR, parent), m_clrCurrent(color & 0xFFFFFF), m_clrNew(m_clrCurrent), m_nPage(page),
      m_page2(*this, pickerType)
{
    m_bPreferLibraryResources = TRUE;
    // The sheet is a member, so it must not delete itself together with its window.
    m_wndSheet.m_bAutoDelete = FALSE;
    m_Support.FollowTheme();
}

BOOL CZynColorDialog::AskForColor(COLORREF initialColor, COLORREF& color, CWnd* parent, BOOL systemDialog)
{
    // No colour begins as black. Left as it is, the constructor's mask would turn -1 into
    // 0xFFFFFF, which is white.
    const COLORREF initial = initialColor == NoColor ? 0 : initialColor;
    if (systemDialog) {
        CColorDialog dialog(initial, CC_FULLOPEN | CC_ANYCOLOR, parent);
        if (dialog.DoModal() != IDOK)
            return FALSE;
        color = dialog.GetColor();
        return TRUE;
    }
    CZynColorDialog dialog(initial, parent);
    // Set before DoModal, because OnInitDialog passes the look on to the sheet. On Cancel the
    // caller's colour stays untouched.
    if (IsThemed(parent))
        dialog.SetThemedLook(TRUE, TRUE);
    if (dialog.DoModal() != IDOK)
        return FALSE;
    color = dialog.GetColor();
    return TRUE;
}

void CZynColorDialog::DoDataExchange(CDataExchange* dx)
{
    CZynDialog::DoDataExchange(dx);
    DDX_Control(dx, IDC_COLOR_SELECT, m_btnSelect);
    // The custom page uses the same id for its picture. They don't clash, as each is looked up in
    // its own window.
    DDX_Control(dx, IDC_COLOR_PICKER, m_wndPreview);
}

BOOL CZynColorDialog::OnInitDialog()
{
    const CZynResourceScope own;
    m_wndPreview.SetType(ColorPicker::Preview);
    CZynDialog::OnInitDialog();
    ShowLibraryPicture(m_btnSelect, IDR_EYEDROPPER);
    m_wndPreview.SetOldColor(m_clrCurrent);
    m_wndPreview.SetColor(m_clrNew);
    m_page1.SetColor(m_clrNew);
    m_page2.SetColor(m_clrNew);

    // A placeholder from the template: the sheet takes over its rectangle and its id, so it is
    // destroyed before the sheet is created.
    CWnd* const place = GetDlgItem(IDC_COLOR_SHEET);
    CRect rect;
    place->GetWindowRect(rect);
    ScreenToClient(rect);
    place->DestroyWindow();
    m_wndSheet.SetThemedLook(m_Support.IsThemedLook());
    // When the same object is shown a second time, the pages are already in the sheet and must not
    // be added again.
    if (!m_wndSheet.GetPageCount()) { // they stay for the next time
        m_wndSheet.AddPage(&m_page1);
        m_wndSheet.AddPage(&m_page2);
    }
    if (m_wndSheet.CreateControl(this, IDC_COLOR_SHEET, WS_CHILD | WS_VISIBLE | WS_TABSTOP | WS_CLIPSIBLINGS, rect)) {
        m_wndSheet.SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE); // the Tab key's first
        m_wndSheet.SetActivePage(m_nPage);
    }
    return TRUE;
}

LRESULT CZynColorDialog::OnDpiChanged(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    ShowLibraryPicture(m_btnSelect, IDR_EYEDROPPER);
    return result;
}

// Updates the preview and tells derived classes, but not the pages. While a place of the screen is
// being picked this runs on mouse moves, and the pages catch up in EndSelect.
void CZynColorDialog::SetNewColor(COLORREF color)
{
    const COLORREF before = std::exchange(m_clrNew, color);
    m_wndPreview.SetColor(color);
    OnNewColor(before, color);
}

// The page that reports is left out, since setting the colour again would overwrite the field the
// user is typing into. Without a page, both are updated.
void CZynColorDialog::Choose(COLORREF color, const CPropertyPage* page)
{
    SetNewColor(color);
    if (page != &m_page1)
        m_page1.SetColor(color);
    if (page != &m_page2)
        m_page2.SetColor(color);
}

BOOL CZynColorDialog::PreTranslateMessage(MSG* msg)
{
    // While picking, Enter keeps the colour and Escape gives it up. Other keys are swallowed so
    // that they don't work the dialog.
    if (m_bSelecting && msg->message == WM_KEYDOWN) {
        if (msg->wParam == VK_ESCAPE || msg->wParam == VK_RETURN)
            EndSelect(msg->wParam == VK_RETURN);
        return TRUE;
    }
    if (m_bSelecting && msg->message == WM_MBUTTONDOWN) {
        EndSelect(TRUE);
        return TRUE;
    }
    // Ctrl+C and Ctrl+Insert copy the colour as text, such as "RGB(255, 128, 0)". A negative key
    // state means that the key is down.
    const BOOL copies = msg->message == WM_KEYDOWN && (msg->wParam == u'C' || msg->wParam == VK_INSERT) &&
                        ::GetKeyState(VK_CONTROL) < 0;
    if (copies && !CZynCommonTools::IsWindowClass(CWnd::FromHandle(msg->hwnd), u"Edit")) { // which copies its own text
        CString text;
        text.Format(u"RGB(%d, %d, %d)", GetRValue(m_clrNew), GetGValue(m_clrNew), GetBValue(m_clrNew));
        CZynClipboard(m_hWnd).PutText(text);
        return TRUE;
    }
    return CZynDialog::PreTranslateMessage(msg);
}

// --- Any place of the screen

void CZynColorDialog::OnSelect()
{
    if (m_bSelecting || !m_wndScreen.Show(this))
        return;
    // Kept for EndSelect, which brings it back if the user gives up.
    m_clrBeforeSelect = m_clrNew;
    m_bSelecting = TRUE;
    SetCapture();
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    // Shows the colour under the cursor at once, without waiting for the first move.
    OnMouseMove(0, point);
}

void CZynColorDialog::EndSelect(BOOL keep)
{
    // The flag is cleared before the capture is released: ReleaseCapture sends WM_CAPTURECHANGED,
    // and OnCaptureChanged calls this method again with FALSE. That inner call must return here,
    // or it would undo the colour being kept.
    if (!std::exchange(m_bSelecting, FALSE))
        return;
    if (GetCapture() == this)
        ReleaseCapture();
    m_wndScreen.Hide();
    Choose(keep ? m_clrNew : m_clrBeforeSelect);
    if (keep) // Enter takes it, and doesn't begin again
        GotoDlgCtrl(GetDlgItem(IDOK));
}

void CZynColorDialog::OnMouseMove(UINT flags, CPoint point)
{
    if (!m_bSelecting) {
        CZynDialog::OnMouseMove(flags, point);
        return;
    }
    const CZynResourceScope own;
    // The cursor is set on each move because the system sends no WM_SETCURSOR while the mouse is
    // captured.
    const LPCTSTR cursor = MAKEINTRESOURCEW(IDC_CURSOR_PICK);
    ::SetCursor(::LoadCursorW(AfxFindResourceHandle(cursor, RT_GROUP_CURSOR), cursor));
    ClientToScreen(&point);
    CDC screen;
    // The device context comes from GetDC, so it is detached and released; the CDC would otherwise
    // delete it.
    screen.Attach(::GetDC(nullptr));
    const COLORREF color = screen.GetPixel(point);
    ::ReleaseDC(nullptr, screen.Detach());
    // CLR_INVALID means that the point couldn't be read; the last colour then stays.
    if (color != CLR_INVALID && color != m_clrNew)
        SetNewColor(color);
}

void CZynColorDialog::OnLButtonDown(UINT flags, CPoint point)
{
    if (m_bSelecting)
        EndSelect(TRUE);
    else
        CZynDialog::OnLButtonDown(flags, point);
}

void CZynColorDialog::OnRButtonDown(UINT flags, CPoint point)
{
    if (m_bSelecting)
        EndSelect(TRUE);
    else
        CZynDialog::OnRButtonDown(flags, point);
}

void CZynColorDialog::OnCaptureChanged(CWnd* window)
{
    CZynDialog::OnCaptureChanged(window);
    // Losing the mouse to another window counts as giving up. After a normal end the flag is
    // already off and nothing happens.
    EndSelect(FALSE);
}

BEGIN_MESSAGE_MAP(CZynColorDialog::ScreenPicture, CWnd)
ON_WM_PAINT()
END_MESSAGE_MAP()

BOOL CZynColorDialog::ScreenPicture::Show(CWnd* dialog)
{
    // With several monitors the left and top edges can be negative.
    const CRect screen(CPoint(::GetSystemMetrics(SM_XVIRTUALSCREEN), ::GetSystemMetrics(SM_YVIRTUALSCREEN)),
                       CSize(::GetSystemMetrics(SM_CXVIRTUALSCREEN), ::GetSystemMetrics(SM_CYVIRTUALSCREEN)));
    const HDC source = ::GetDC(nullptr);
    m_bitmap.DeleteObject();
    m_bitmap.Attach(::CreateCompatibleBitmap(source, screen.Width(), screen.Height()));
    CRgn own;
    // Begins empty, so that AddPlace has a region to add to.
    own.CreateRectRgn(0, 0, 0, 0);
    ::EnumThreadWindows(::GetCurrentThreadId(), &AddPlace, LPARAM(&own));
    BOOL onlyOwn;
    {
        // The block ends the bitmap's use here, before OnPaint selects it into a context of its
        // own.
        CZynBitmapDC copy(m_bitmap);
        ::BitBlt(copy, 0, 0, screen.Width(), screen.Height(), source, screen.left, screen.top, SRCCOPY);
        onlyOwn = IsBlackOutside(own, copy, screen);
    }
    ::ReleaseDC(nullptr, source);
    // Created after the screen has been copied, or the window would be in its own picture. The
    // class has no background brush, so nothing is erased before painting. On failure, OnSelect
    // doesn't begin.
    if (!CreateEx(WS_EX_TOOLWINDOW | WS_EX_TOPMOST | WS_EX_NOACTIVATE, AfxRegisterWndClass(0), u"", WS_POPUP, screen,
                  dialog, 0))
        return FALSE;
    CRect hole;
    dialog->GetWindowRect(hole);
    // A window region counts from the window's own corner. With a screen that begins at -1920, a
    // dialog at 100 gets its hole at 2020.
    hole.OffsetRect(-screen.left, -screen.top);
    CRgn shape, without;
    shape.CreateRectRgn(0, 0, screen.Width(), screen.Height());
    without.CreateRectRgnIndirect(hole);
    // Where the copy is black outside the program's windows, only those windows are covered, and
    // the rest of the desktop stays visible.
    if (onlyOwn) {
        own.OffsetRgn(-screen.left, -screen.top);
        shape.CombineRgn(&shape, &own, RGN_AND);
    }
    shape.CombineRgn(&shape, &without, RGN_DIFF);
    // The system owns the region from here on, so it is detached from the CRgn.
    SetWindowRgn(HRGN(shape.Detach()), FALSE);
    ShowWindow(SW_SHOWNOACTIVATE);
    return TRUE;
}

void CZynColorDialog::ScreenPicture::Hide()
{
    DestroyWindow();
    m_bitmap.DeleteObject();
}

void CZynColorDialog::ScreenPicture::OnPaint()
{
    CPaintDC dc(this);
    CRect client;
    GetClientRect(client);
    // The window covers the same area as the picture, so pixels are copied one to one from the
    // corner.
    CZynBitmapDC picture(m_bitmap);
    dc.BitBlt(0, 0, client.Width(), client.Height(), &picture, 0, 0, SRCCOPY);
}
