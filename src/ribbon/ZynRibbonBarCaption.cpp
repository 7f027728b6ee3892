// The bar as the frame's caption: icon, system menu, sizing edge, and the buttons of a maximized document.
#include "app/ZynThemeLook.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "frames/ZynFrameSupport.h"
#include "ribbon/RibbonBarParts.h"
#include "ribbon/ZynRibbonCaptionMDITabs.h"
#include "ribbon/ZynRibbonCommandsComboBox.h"
#include "ribbon/ZynRibbonFrameCaptionBar.h"
#include "theme/ZynVisualManager.h"

namespace
{

// SWP_FRAMECHANGED makes Windows work out the non-client area anew; the other flags keep place,
// size, z-order and activation as they are.
constexpr UINT FrameChanged = SWP_FRAMECHANGED | SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE;
}

BOOL CZynRibbonBar::IsFrameMaximized() const
{
    CFrameWnd* frame = GetFrame();
    return frame && frame->IsZoomed();
}

LRESULT CZynRibbonBar::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    // The casts through short keep the sign, since screen coordinates are negative left of or
    // above the primary monitor: a low word of 0xFFF6 is -10, not 65526. Messages that carry no
    // point get a meaningless value here, which only the mouse cases below use.
    CPoint screen(short(LOWORD(lParam)), short(HIWORD(lParam)));
    if (m_bVMDrawsCaption && message == WM_NCHITTEST) {
        // HTTRANSPARENT passes the hit test on to the window beneath in the same thread, which
        // here is the frame.
        switch (SystemInfo().DwmDefWindowProc(GetParent()->m_hWnd, message, wParam, lParam)) {
        case HTMINBUTTON:
        case HTMAXBUTTON:
        case HTCLOSE: return HTTRANSPARENT; // the frame's own buttons work
        }
        CPoint point = screen;
        ScreenToClient(&point);
        // The upper half of the border height, left of the caption buttons, sizes the window. With
        // a border height of 4, rows 0 and 1 answer HTTOP. A maximized frame has no such edge.
        if (!IsFrameMaximized() && m_rectCaption.PtInRect(point) && point.x < m_rectCaptionButtons.left &&
            point.y < GetFrameBorderHeight() / 2)
            return HTTOP;
    }
    // Windows offers its snap layouts only over a window part that answers HTMAXBUTTON. After that
    // answer the mouse arrives as non-client messages, so they are handed to the client handlers,
    // or the button would neither light up nor click.
    if (!m_bVMDrawsCaption && SystemInfo().m_bSnapLayout && m_bReplaceFrameCaption) {
        CPoint point = screen;
        ScreenToClient(&point);
        BOOL onButton = m_captionButtons[1]->GetRect().PtInRect(point);
        // Away from the button the switch gets 0, which matches no case, and the message goes on
        // to the base class.
        switch (onButton ? message : 0) {
        case WM_NCHITTEST: return HTMAXBUTTON;
        case WM_NCMOUSEMOVE: OnMouseMove(0, point); return 0;
        case WM_NCLBUTTONDOWN: OnLButtonDown(0, point); return 0;
        case WM_NCLBUTTONUP: OnLButtonUp(0, point); return 0;
        }
    }
    return CZynControlBar::WindowProc(message, wParam, lParam);
}

void CZynRibbonBar::OnSysCommand(UINT id, LPARAM lParam)
{
    CFrameWnd* frame = GetFrame();
    if (!m_bVMDrawsCaption || !frame) {
        CZynControlBar::OnSysCommand(id, lParam);
        return;
    }
    // The system uses the low four bits of a command for itself, so they are masked off: a double
    // click on the caption sends 0xF032, which still counts as SC_MAXIMIZE (0xF030). The bar is
    // never maximized itself, so the frame's state decides whether to restore.
    if ((id & 0xFFF0) == SC_MAXIMIZE && frame->IsZoomed())
        id = SC_RESTORE;
    frame->SendMessage(WM_SYSCOMMAND, id, lParam);
}

BOOL CZynRibbonBar::OnSetCursor(CWnd* window, UINT hitTest, UINT message)
{
    // HTTOP comes from WindowProc for the strip that sizes the frame; TRUE keeps the base class
    // from setting another cursor.
    if (m_bVMDrawsCaption && hitTest == HTTOP) {
        ::SetCursor(::LoadCursorW(nullptr, IDC_SIZENS));
        return TRUE;
    }
    return CZynControlBar::OnSetCursor(window, hitTest, message);
}

void CZynRibbonBar::OnShowWindow(BOOL show, UINT status)
{
    CZynControlBar::OnShowWindow(show, status);
    if (show)
        return;
    ReleaseElements();
    // Zero margins take back the extension into the client area, which would otherwise stay on the
    // frame while the bar is hidden.
    if (m_bVMDrawsCaption)
        SystemInfo().ExtendFrameIntoClientArea(GetParent()->m_hWnd, CRect(0, 0, 0, 0));
}

// Shares the caption between bar and frame. With composition the bar carries the system menu and
// button styles, and the frame has WS_CAPTION added unless its support owns the non-client area;
// without composition both lose these styles. Does nothing unless the bar replaces the frame's
// caption.
void CZynRibbonBar::ApplyCaptionStyle()
{
    constexpr DWORD buttons = WS_MAXIMIZE | WS_SYSMENU | WS_MINIMIZEBOX | WS_MAXIMIZEBOX;
    CFrameWnd* frame = GetFrame();
    if (!m_bReplaceFrameCaption || !frame)
        return;
    CZynFrameSupport* support = CZynFrameSupport::Of(frame);
    BOOL ownCaption = support && support->IsNcOwned();
    if (Theme().IsDwmCompositionUsed()) {
        ModifyStyle(0, buttons, FrameChanged);
        if (!ownCaption)
            frame->ModifyStyle(0, WS_CAPTION);
        // A region left from drawing without composition would go on clipping the frame.
        frame->SetWindowRgn(nullptr, TRUE);
    } else {
        ModifyStyle(buttons, 0, FrameChanged);
        frame->ModifyStyle(WS_CAPTION, 0);
    }
    // The frame's ModifyStyle calls above pass no flags, so its new styles take effect only with
    // this call.
    frame->SetWindowPos(nullptr, 0, 0, 0, 0, FrameChanged);
    m_bFullRedraw = TRUE; // after the layout that follows
}

// WindowProc takes half of this as the sizing strip. Under composition a frame that isn't
// maximized gets a thin fixed height, scaled; otherwise the real border counts, or the system
// metric if there is no frame.
int CZynRibbonBar::GetFrameBorderHeight() const
{
    CFrameWnd* frame = GetFrame();
    if (!frame)
        return ::GetSystemMetrics(SM_CYFRAME);
    if (Theme().IsDwmCompositionUsed() && !frame->IsZoomed())
        return Scale(IsFrameCaptionBar() ? 2 : 4);
    return CZynCommonTools::GetFrameBorderSize(frame).cy;
}

// --- Icon and system menu

BOOL CZynRibbonBar::IsFrameIconShown() const
{
    // Names for the values of m_nFrameIconMode. Any value but 0 and 1 acts as Automatic and leaves
    // the choice to the theme.
    enum { NoIcon, Icon, Automatic };
    if (!m_bReplaceFrameCaption || !IsTabStyleMainButton() || m_nFrameIconMode == NoIcon ||
        (m_bBackstageMode && Theme().IsRibbonFlat()))
        return FALSE;
    return m_nFrameIconMode == Icon || Theme().UseRibbonClassicCaption();
}

void CZynRibbonBar::SetFrameIconMode(int mode, BOOL relayout)
{
    // The exchange stores the new mode in any case and yields the old one, so a call without
    // relayout, or before the window exists, still counts at the next layout. The two setters
    // below work the same way.
    if (std::exchange(m_nFrameIconMode, mode) != mode && relayout && GetSafeHwnd())
        ForceRecalcLayout();
}

void CZynRibbonBar::SetCaptionStyle(int style, BOOL redraw)
{
    if (std::exchange(m_nCaptionStyle, style) != style && redraw && GetSafeHwnd())
        Invalidate();
}

void CZynRibbonBar::SetCustomButtonFrame(BOOL on, BOOL redraw)
{
    if (std::exchange(m_bCustomButtonFrame, on) != on && redraw && GetSafeHwnd())
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW | RDW_FRAME);
}

CSize CZynRibbonBar::GetSmallIconSize() const
{
    return CZynCommonTools::GetSmallIconSize(this);
}

// Returns the rectangle that was painted, empty if there is no room, no frame or no icon.
CRect CZynRibbonBar::DrawFrameIcon(CDC* dc)
{
    CFrameWnd* frame = GetFrame();
    if (m_rectFrameIcon.IsRectEmpty() || !frame)
        return CRect(0, 0, 0, 0);
    // The call sets this if the icon handle is the caller's to free, which must wait until it has
    // been drawn.
    BOOL destroy = FALSE;
    HICON icon = CZynCommonTools::GetWindowSmallIcon(frame, destroy);
    if (!icon)
        return CRect(0, 0, 0, 0);
    DrawIcon(dc, icon, m_rectFrameIcon, m_bVMDrawsCaption);
    if (destroy)
        ::DestroyIcon(icon);
    return m_rectFrameIcon;
}

void CZynRibbonBar::DrawIcon(CDC* dc, HICON icon, CRect rect, BOOL scaled)
{
    if (scaled)
        Theme().DrawIconScaled(dc, icon, rect);
    else
        ::DrawIconEx(dc->GetSafeHdc(), rect.left, rect.top, icon, rect.Width(), rect.Height(), 0, nullptr,
                     CZynCommonTools::GetDrawIconFlags(this));
}

void CZynRibbonBar::ShowSystemMenu(CPoint screen)
{
    // A command from the menu may close the frame and destroy the bar with it, so no member is
    // touched afterwards until the guard has been asked.
    CZynWindowGuard window(this);
    CZynCommonTools::ShowFrameSystemMenu(this, screen.x, screen.y, TRUE);
    if (window.IsAlive())
        UpdateCaptionButtonToolTips(); // showing it may have changed its items
}

// --- Documents

void CZynRibbonBar::SetMDIChildSystemButtons(BOOL maximized, CWnd* child)
{
    // A null window stands for no maximized child, and the code below then only takes the old
    // buttons away.
    HWND window = maximized ? AfxGetSafeHwnd(child) : nullptr;
    if (window == m_hwndMDIChild)
        return;
    m_hwndMDIChild = window;
    // Both may point to one of the buttons that are deleted below.
    m_pHighlighted = m_pPressed = nullptr;
    OnElementsChanged();
    // The child's buttons are the last in the group, so as many as were counted go from the end:
    // with 5 elements and a count of 3, indexes 4, 3 and 2. Nothing else may be appended behind
    // them.
    for (; m_nMDIChildButtons > 0; --m_nMDIChildButtons)
        m_pCaptionElements->RemoveButton(m_pCaptionElements->GetCount() - 1);

    CMenu* menu = window ? child->GetSystemMenu(FALSE) : nullptr;
    if (menu && (child->GetStyle() & WS_SYSMENU)) {
        auto add = [&](UINT command) {
            auto* button = new CZynRibbonCaptionButton(command, window);
            button->SetParentRibbonBar(this);
            button->m_bTabRowElement = TRUE;
            m_pCaptionElements->AddButton(button);
            ++m_nMDIChildButtons;
            return button;
        };
        if (child->GetStyle() & WS_MINIMIZEBOX)
            add(SC_MINIMIZE);
        if (child->GetStyle() & WS_MAXIMIZEBOX)
            add(SC_RESTORE);
        UINT state = menu->GetMenuState(SC_CLOSE, MF_BYCOMMAND); // all bits: there is no such item
        // For a missing item the state is 0xFFFFFFFF, so both bits are set and the button is
        // disabled, just as for a grayed item.
        add(SC_CLOSE)->m_bDisabled = (state & (MF_GRAYED | MF_DISABLED)) != 0;
    }
    if (GetSafeHwnd()) {
        m_bFullRedraw = TRUE;
        AdjustLayout();
    }
}

void CZynRibbonBar::SetCaptionButtonsWindow(CWnd* child)
{
    for (INT_PTR i = 0; i < m_arExtraElements.GetSize(); ++i)
        if (auto* button = DYNAMIC_DOWNCAST(CZynRibbonCaptionButton, m_arExtraElements[i]))
            button->m_hwndHost = AfxGetSafeHwnd(child);
}

void CZynRibbonBar::EnableCaptionMDITabs(BOOL enable, const CZynMDITabsParams* params)
{
    if (!IsFrameCaptionBar() || !IsOfClass(GetFrame(), "CZynMDIFrameWnd")) // beside tabs of its own it has no room
        return;
    if (!enable) {
        RemoveElement(m_pCaptionMDITabs);
    } else {
        // Tabs that exist already are kept and only get the new parameters; null parameters leave
        // their settings alone.
        if (!m_pCaptionMDITabs) {
            m_pCaptionMDITabs = new CZynRibbonCaptionMDITabs;
            m_pCaptionMDITabs->SetParentRibbonBar(this);
            m_pCaptionMDITabs->m_bCaptionElement = TRUE;
        }
        if (auto* tabs = DYNAMIC_DOWNCAST(CZynRibbonCaptionMDITabs, m_pCaptionMDITabs); tabs && params)
            tabs->SetParams(*params);
    }
    ForceRecalcLayout();
}

int CZynRibbonBar::CopyCaptionElementsFrom(const CZynRibbonBar& source)
{
    RemoveCaptionElements();
    for (INT_PTR i = 0; i < source.m_arExtraElements.GetSize(); ++i) {
        const CZynBaseRibbonElement* original = source.m_arExtraElements[i];
        BOOL left = FALSE;
        // An element on the left is in both lists of the source, so finding the same pointer in
        // the left list tells the side for the copy.
        for (INT_PTR k = 0; k < source.m_arLeftExtraElements.GetSize(); ++k)
            left |= source.m_arLeftExtraElements[k] == original;
        AddCaptionElement(original->CreateCopy(), left, TRUE);
    }
    if (const CZynRibbonCommandsComboBox* box = source.GetSearchBox()) {
        EnableCommandSearch(TRUE, box->GetSearchPrompt(), 200, u"", box->m_strToolTip, box->GetDescription(), TRUE,
                            box->GetRuntimeClass());
        SetCommandSearchOptions(source.GetCommandSearchOptions());
    } else {
        EnableCommandSearch(FALSE);
    }
    return int(m_arExtraElements.GetSize());
}

// --- What a theme wants of the ribbon

void CZynRibbonBar::ApplyThemeLook(const CZynThemeLook& look)
{
    // The setters below are passed FALSE so that the single layout at the end serves them all.
    // Without a window nothing is taken from the look.
    if (!GetSafeHwnd())
        return;
    SetTabStyleMainButton(look.m_bRibbonMainButtonTab, FALSE);
    ShowMinimizeButton(look.m_bRibbonMinimizeButton, FALSE);
    if (look.m_bRibbonMinimizeButton && look.m_bRibbonFlatMinimizeButton)
        SetMinimizeButtonPlacement(look.m_bRibbonMinimizeOnCategory, FALSE);
    if (look.m_bSetMainButtonLabel && m_pMainButton)
        m_pMainButton->SetThemeTabText(look.m_strMainButtonLabel);
    ForceRecalcLayout();
}

// --- A caption for frames without a ribbon

IMPLEMENT_DYNCREATE(CZynRibbonFrameCaptionBar, CZynRibbonBar)

void CZynRibbonFrameCaptionBar::HideKeyTipsAndToolTip()
{
    CZynRibbonBar::HideKeyTipsAndToolTip();
    if (CZynBaseRibbonElement* tabs = GetCaptionMDITabs())
        tabs->m_bPressed = FALSE;
}

// Returns the frame's caption bar, or null if it has none or a ribbon of another kind. Disabling
// destroys only a bar that was made here; one that the program made itself stays and is returned.
CZynRibbonFrameCaptionBar* CZynRibbonFrameCaptionBar::EnableFrameCaptionBar(CFrameWnd* frame, BOOL enable,
                                                                            CRuntimeClass* barClass)
{
    CZynFrameSupport* support = AfxGetSafeHwnd(frame) ? CZynFrameSupport::Of(frame) : nullptr;
    if (!support)
        return nullptr;
    auto* bar = DYNAMIC_DOWNCAST(CZynRibbonFrameCaptionBar, support->GetRibbonBar());
    if (enable) {
        if (support->GetRibbonBar())
            return bar;
        CObject* object = (barClass ? barClass : RUNTIME_CLASS(CZynRibbonFrameCaptionBar))->CreateObject();
        bar = DYNAMIC_DOWNCAST(CZynRibbonFrameCaptionBar, object);
        if (!bar) {
            delete object;
            return nullptr;
        }
        // Set before Create, so that PostNcDestroy deletes the object even if the creation fails
        // halfway.
        bar->m_bOfFrame = TRUE;
        // ApplyCaptionStyle may take these bits from the frame, so they are noted before the
        // window exists and put back when the bar is disabled.
        bar->m_nFrameStyle = frame->GetStyle() & WS_CAPTION;
        if (!bar->Create(frame))
            return nullptr; // the object went with it
    } else if (bar && bar->m_bOfFrame) {
        // Copied first, because DestroyWindow ends in PostNcDestroy, which deletes the bar.
        const DWORD style = bar->m_nFrameStyle;
        bar->DestroyWindow();
        bar = nullptr;
        frame->ModifyStyle(0, style);
    } else {
        return bar;
    }
    support->OnChangeVisualManager();
    frame->SetWindowPos(nullptr, 0, 0, 0, 0, FrameChanged);
    frame->RecalcLayout();
    return bar;
}

void CZynRibbonFrameCaptionBar::PostNcDestroy()
{
    CZynRibbonBar::PostNcDestroy();
    // Only a bar made by EnableFrameCaptionBar owns itself. The deletion comes last, as the base
    // class still needs the object.
    if (m_bOfFrame)
        delete this;
}
