/*
 * Runs a themed dialog by passing most of the work to m_Support and keeping for itself the
 * background colour, the footer band and the rules for closing. Messages enter WindowProc, which
 * hands them to the support object together with a way on to CDialog. Opening has a fixed order:
 * Create or DoModal may set a resource scope, OnCreate prepares the layout, PreInitDialog ends the
 * scope and holds back the takeover of controls, and OnInitDialog lets it happen. Settings made
 * before the window exists are only stored, and OnInitDialog applies them.
 */
#include "dialogs/ZynDialog.h"

#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "dialogs/ControlsToCome.h"
#include "drawing/ZynGdiPainter.h"
#include "menus/ZynPopupMenu.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynDialog, CDialog)

BEGIN_MESSAGE_MAP(CZynDialog, CDialog)
ON_WM_CREATE()
ON_WM_ERASEBKGND()
ON_WM_CTLCOLOR()
ON_WM_SIZE()
ON_WM_STYLECHANGED()
ON_WM_SYSCOLORCHANGE()
ON_WM_SETTINGCHANGE()
END_MESSAGE_MAP()

BOOL CZynDialog::Create(UINT idTemplate, CWnd* parentWnd)
{
    if (m_bPreferLibraryResources)
        m_pResourceScope = std::make_unique<CZynResourceScope>();
    return CDialog::Create(idTemplate, parentWnd);
}

INT_PTR CZynDialog::DoModal()
{
    // A scope that is already there is kept. It has to exist while the base looks for the
    // template, and PreInitDialog ends it.
    if (m_bPreferLibraryResources && !m_pResourceScope)
        m_pResourceScope = std::make_unique<CZynResourceScope>();
    return CDialog::DoModal();
}

// The template is loaded; everything else is the application's again.
void CZynDialog::PreInitDialog()
{
    m_pResourceScope.reset();
    // Until End is called in OnInitDialog, SubclassControl leaves the children alone. The
    // program's own control variables are attached in between.
    ControlsToCome::Begin(m_hWnd);
    m_Support.TranslateLibraryTexts(m_lpszTemplateName);
    CDialog::PreInitDialog();
}

int CZynDialog::OnCreate(LPCREATESTRUCT createStruct)
{
    // Either -1 makes the creation of the window fail; the support object gives it when the layout
    // can't be tied to the dialog.
    return CDialog::OnCreate(createStruct) == -1 ? -1 : m_Support.OnCreate();
}

BOOL CZynDialog::OnInitDialog()
{
    if (CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu(); menu && menu->IsFloaty())
        menu->SendMessage(WM_CLOSE);
    if (this == AfxGetMainWnd())
        CZynImageStrip::SetRTL((GetExStyle() & WS_EX_LAYOUTRTL) != 0);
    if (m_bCancelCapture && CWnd::GetCapture())
        CWnd::GetCapture()->SendMessage(WM_CANCELMODE);
    // The base exchanges data here, which attaches the program's control variables. Those windows
    // then have a permanent object and are not taken over below.
    CDialog::OnInitDialog();
    ControlsToCome::End(m_hWnd);

    // When the look was chosen before there was a window, only the flags were stored. The same
    // call now reaches the children, and the excluded ids remain as they were first given.
    if (m_Support.IsThemedLook())
        m_Support.SetThemedLook(TRUE, m_Support.IsThemedCaption());
    if (m_Support.IsTranslated()) {
        m_Support.EnableTranslation();
        m_Support.TranslateCaption();
    }
    if (m_Support.HasBands()) {
        const CRect bands = m_Support.GetBands();
        m_Support.SetBands(bands.left, bands.top, bands.right, bands.bottom);
    }
    m_Support.FinishInit();
    // Comes after the look, which may recreate list boxes under new handles. The records are
    // matched to the children as they stand now.
    m_Support.LoadDynamicLayout(m_lpszTemplateName);
    return TRUE;
}

// --- What the application chooses

void CZynDialog::SetThemedLook(BOOL on, BOOL caption, const CList<int, int>* excludedIds)
{
    m_Support.SetThemedLook(on, on && caption && !IsLightBox(), excludedIds);
}

void CZynDialog::EnableControlsLayout(BOOL enable, CRuntimeClass* layoutClass, BOOL sizeGrip, BOOL resourceLayout)
{
    m_Support.EnableControlsLayout(enable, layoutClass, sizeGrip && !IsLightBox(), resourceLayout);
}

void CZynDialog::SetBackgroundColor(COLORREF clr, BOOL redraw)
{
    // A CBrush can hold one handle, so the old one goes first. With NoColor it stays empty, which
    // the painting code takes as no colour of its own.
    m_brBackground.DeleteObject();
    if (clr != NoColor)
        m_brBackground.CreateSolidBrush(clr);
    if (redraw && m_hWnd) {
        Invalidate();
        UpdateWindow();
    }
}

void CZynDialog::EnableGroupBoxDrawing(BOOL enable)
{
    // Has an effect only before the window exists, because each group box takes over the flag when
    // it is created. A later change would leave the boxes and the dialog at odds over who paints.
    if (!m_hWnd)
        m_Support.m_bDrawGroupBoxes = enable;
}

void CZynDialog::SetFooterArea(const CRect& rect, BOOL redraw)
{
    m_rectFooter = rect;
    m_nFooterDpi = CZynCommonTools::GetDpiForWindow(this);
    if (redraw && m_hWnd)
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN | RDW_FRAME | RDW_UPDATENOW);
}

void CZynDialog::ScaleFooterArea()
{
    // The band keeps its place at the bottom over the full client width; only its height is
    // scaled. Measured as 40 at 96 dpi it becomes 60 at 144, so its top is at 540 in a client area
    // 600 high. SetFooterArea then notes the new dpi for the next change.
    const UINT dpi = CZynCommonTools::GetDpiForWindow(this);
    if (m_rectFooter.IsRectEmpty() || dpi == m_nFooterDpi)
        return;
    CRect area;
    GetClientRect(area);
    area.top = area.bottom - CZynCommonTools::ScaleByDpiRatio(m_rectFooter.Height(), m_nFooterDpi, dpi);
    SetFooterArea(area);
}

void CZynDialog::SetMainWindowRTL(BOOL rtl)
{
    if (this == AfxGetMainWnd())
        CZynImageStrip::SetRTL(rtl);
}

// --- Background

BOOL CZynDialog::FillBackground(CDC* dc, CRect rect)
{
    // The dialog's own colour goes before the theme. FALSE means that nothing was painted, and
    // OnEraseBkgnd then leaves the ground to the system.
    if (m_brBackground.GetSafeHandle()) {
        dc->FillRect(rect, &m_brBackground);
        return TRUE;
    }
    if (!m_Support.IsThemedLook())
        return FALSE;
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    if (!theme->FillDialogBackground(dc, this, rect))
        ::FillRect(dc->m_hDC, rect, theme->GetDialogBackBrush(this));
    return TRUE;
}

BOOL CZynDialog::OnEraseBkgnd(CDC* dc)
{
    CZynDpiContextScope dpi(this);
    CRect client;
    GetClientRect(client);
    const bool isThemed = m_Support.IsThemedLook();
    const bool isOwn = m_brBackground.GetSafeHandle() || m_Support.HasBackgroundImage() || isThemed;
    const bool isTiled = m_Support.HasBackgroundImage() && m_Support.GetBackgroundImageLocation() == 0;
    // Tiles cover the whole client area, so a fill beneath them is left out. An image in a corner
    // still needs it.
    if (!isOwn || !isTiled) {
        if (isThemed && !m_brBackground.GetSafeHandle() && m_Support.IsWhiteBackground())
            dc->FillSolidRect(client, RGB(255, 255, 255));
        else if (!FillBackground(dc, client))
            CDialog::OnEraseBkgnd(dc);
    }
    if (isOwn) {
        CPoint offset;
        GetScrollOffset(offset);
        // The picture moves with scrolled contents: at an offset of 120 down, its rectangle starts
        // 120 above the client area. The virtual function below gets the rectangle unmoved.
        m_Support.DrawBackgroundImage(dc, client - offset);
        DrawBackgroundImage(dc, client);
    }
    if (HasFooterArea()) {
        CZynVisualManager* theme = CZynVisualManager::GetInstance();
        if (isThemed) {
            theme->DrawDialogDecoration(dc, this, m_rectFooter);
        } else if (isOwn) {
            // Naming the class bypasses the virtual call, so the basic decoration is drawn and not
            // that of the current theme.
            theme->CZynVisualManager::DrawDialogDecoration(dc, this, m_rectFooter);
        } else if (!SystemInfo().IsHighContrastMode()) {
            const COLORREF face = SystemInfo().m_clrBtnFace;
            CZynGdiPainter painter(*dc);
            painter.DrawLineAlpha(m_rectFooter.left, m_rectFooter.top, m_rectFooter.right, m_rectFooter.top,
                                  CZynGdiPainter::DarkerColor(face, 0.1));
            painter.DrawLineAlpha(m_rectFooter.left, m_rectFooter.top + 1, m_rectFooter.right, m_rectFooter.top + 1,
                                  CZynGdiPainter::LighterColor(face, 0.1));
        }
    }
    // These are painted last, as the fill and the image would cover them.
    m_Support.DrawSizeGrip(dc);
    m_Support.DrawBands(dc);
    m_Support.DrawGroupBoxes(dc);
    m_Support.DrawInfoTipMarkers(dc);
    return TRUE;
}

HBRUSH CZynDialog::OnCtlColor(CDC* dc, CWnd* window, UINT ctlColor)
{
    // The support object is asked only if something other than the system paints the ground. A
    // null brush from it means that the usual colours apply.
    if (m_brBackground.GetSafeHandle() || m_Support.HasBackgroundImage() || m_Support.IsThemedLook())
        if (HBRUSH brush = m_Support.OnCtlColor(dc, window, ctlColor))
            return brush;
    return CDialog::OnCtlColor(dc, window, ctlColor);
}

// --- Messages

LRESULT CZynDialog::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    // Handling a message may destroy the window and the dialog object with it. The handle is
    // therefore kept in a local variable, and members are touched afterwards only if the window
    // still exists.
    const HWND window = m_hWnd;
    const LRESULT result =
        m_Support.Handle(message, wParam, lParam, [this](UINT message, WPARAM wParam, LPARAM lParam) {
            return CDialog::WindowProc(message, wParam, lParam);
        });
    if (message == WM_DPICHANGED && ::IsWindow(window))
        ScaleFooterArea();
    return result;
}

void CZynDialog::OnSize(UINT type, int cx, int cy)
{
    CZynValueScope sizing(m_Support.m_bInLayout, TRUE);
    m_Support.OnSized();
    m_Support.UpdateInfoTipToolRect();
    // m_bMaximized still tells the state before this message, so the base also hears of the step
    // back from maximized. Plain sizing is left to UpdateSizeGrip, which adjusts the layout.
    if (type == SIZE_MINIMIZED || type == SIZE_MAXIMIZED || m_bMaximized) {
        CDialog::OnSize(type, cx, cy);
        m_bMaximized = type == SIZE_MAXIMIZED;
    }
    UpdateSizeGrip();
}

void CZynDialog::OnStyleChanged(int styleType, LPSTYLESTRUCT styleStruct)
{
    CDialog::OnStyleChanged(styleType, styleStruct);
    // The exclusive or leaves the bits that differ, so other changes of the extended style don't
    // touch the direction.
    if (styleType == GWL_EXSTYLE && ((styleStruct->styleOld ^ styleStruct->styleNew) & WS_EX_LAYOUTRTL))
        SetMainWindowRTL((styleStruct->styleNew & WS_EX_LAYOUTRTL) != 0);
}

void CZynDialog::OnSysColorChange()
{
    CDialog::OnSysColorChange();
    // Colours are shared by the whole program, so one window renews them. The system's come first,
    // then the theme's, and the other windows are told when both are ready.
    if (this == AfxGetMainWnd()) {
        SystemInfo().UpdateSysColors();
        Theme().SetupColors();
        CZynVisualManager::BroadcastSysColorChange(FALSE); // trees, lists and others keep some of it
    }
}

void CZynDialog::OnSettingChange(UINT flags, LPCTSTR section)
{
    CDialog::OnSettingChange(flags, section);
    // Without a main window, a dialog that has no parent takes over its part.
    if (this == AfxGetMainWnd() || (!AfxGetMainWnd() && !GetParent())) {
        SystemInfo().UpdateIconSizes();
        SystemInfo().OnSettingChange(section, this);
    }
}

BOOL CZynDialog::OnCommand(WPARAM wParam, LPARAM lParam)
{
    return m_Support.OnCommand(wParam, lParam) || CDialog::OnCommand(wParam, lParam);
}

// Ctrl+PageUp and Ctrl+PageDown are for the tabs around a page, as on other pages; the dialog would keep them.
static BOOL TurnsPages(const CZynDialog& page, MSG* msg)
{
    // A negative key state means that Ctrl is down. If the tab window doesn't use the key, the
    // message goes on to the dialog as usual.
    return msg->message == WM_KEYDOWN && (msg->wParam == VK_PRIOR || msg->wParam == VK_NEXT) &&
           ::GetKeyState(VK_CONTROL) < 0 && IsOfClass(page.GetParent(), "CZynTabWnd") &&
           page.GetParent()->PreTranslateMessage(msg);
}

BOOL CZynDialog::PreTranslateMessage(MSG* msg)
{
    return TurnsPages(*this, msg) || m_Support.PreTranslateMessage(msg) || CDialog::PreTranslateMessage(msg);
}

BOOL CZynDialog::ContinueModal()
{
    m_Support.OnContinueModal();
    return CDialog::ContinueModal();
}

// As a page of the backstage view or of tabs, or in a pane, it stays; what is around it may close it.
BOOL CZynDialog::IsPart() const
{
    const BOOL isPage = (GetStyle() & WS_CHILD) && IsOfClass(GetParent(), {"CZynDockingControlBar", "CZynBaseTabWnd"});
    return m_Support.IsBackstageMode() || isPage;
}

// The alert that the dialog stands in, or what has dropped from a control: it ends with the dialog.
static CWnd* GetPopupAround(CZynDialog& dialog)
{
    CWnd* parent = dialog.GetStyle() & WS_CHILD ? dialog.GetParent() : nullptr; // else it was asked for from there
    return IsOfClass(parent, {"CZynDlgPopupMenu", "CZynPopupWindow"}) ? parent : nullptr;
}

void CZynDialog::OnOK()
{
    // A page or pane only takes over its data and stays open. A popup closes if the data was
    // accepted, and by a posted message, so that this handler has returned before the window goes.
    CWnd* popup = GetPopupAround(*this);
    if (!popup && !IsPart())
        CDialog::OnOK();
    else if (UpdateData(TRUE) && popup)
        popup->PostMessage(WM_CLOSE);
}

void CZynDialog::OnCancel()
{
    if (CWnd* popup = GetPopupAround(*this))
        popup->PostMessage(WM_CLOSE);
    else if (!IsPart())
        CDialog::OnCancel();
}
