#include "bars/toolbars/ZynDropDownToolBar.h"

#include <algorithm>

#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynPaintDC.h"
#include "resources/bars/Ids.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynDropDownToolBar, CZynToolBar, 1)
IMPLEMENT_DYNCREATE(CZynDropDownFrame, CMiniFrameWnd)
IMPLEMENT_SERIAL(CZynDropDownToolbarButton, CZynToolbarButton, VERSIONABLE_SCHEMA | 1)

// --- The toolbar

BEGIN_MESSAGE_MAP(CZynDropDownToolBar, CZynToolBar)
ON_WM_MOUSEMOVE()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
END_MESSAGE_MAP()

BOOL CZynDropDownToolBar::LoadBitmap(UINT id, UINT coldId, UINT menuId, BOOL, UINT disabledId, UINT menuDisabledId)
{
    return CZynToolBar::LoadBitmap(id, coldId, menuId, TRUE, disabledId, menuDisabledId);
}

BOOL CZynDropDownToolBar::LoadToolBar(UINT id, UINT coldId, UINT menuId, BOOL, UINT disabledId, UINT menuDisabledId,
                                      UINT hotId)
{
    return CZynToolBar::LoadToolBar(id, coldId, menuId, TRUE, disabledId, menuDisabledId, hotId);
}

CZynDropDownFrame* CZynDropDownToolBar::GetDropDownFrame() const
{
    return m_hWnd ? DYNAMIC_DOWNCAST(CZynDropDownFrame, GetParent()) : nullptr;
}

// The small frame knows no commands, the owner does.
CCmdTarget* CZynDropDownToolBar::GetUpdateTarget() const
{
    CWnd* pOwner = GetCommandTarget();
    if (!GetDropDownFrame() || !pOwner)
        return CZynToolBar::GetUpdateTarget();
    CFrameWnd* pFrame = pOwner->IsFrameWnd() ? static_cast<CFrameWnd*>(pOwner) : pOwner->GetParentFrame();
    return pFrame ? pFrame : static_cast<CCmdTarget*>(pOwner);
}

void CZynDropDownToolBar::OnUpdateCmdUI(CFrameWnd* target, BOOL disableIfNoHandler)
{
    if (GetDropDownFrame())
        target = DYNAMIC_DOWNCAST(CFrameWnd, GetUpdateTarget());
    if (target)
        CZynToolBar::OnUpdateCmdUI(target, disableIfNoHandler);
}

bool CZynDropDownToolBar::IsOutside(CPoint point) const
{
    CRect rect;
    GetClientRect(rect);
    return !rect.PtInRect(point);
}

BOOL CZynDropDownToolBar::OnButtonClicked(CZynToolbarButton* button)
{
    CZynDropDownFrame* pFrame = GetDropDownFrame();
    if (!pFrame || button->IsDisabled() || !button->HasCommand())
        return FALSE;
    const UINT nCommand = button->m_nID;
    if (pFrame->m_pParentButton)
        pFrame->m_pParentButton->SetDefaultCommand(nCommand);
    pFrame->Close();
    SendButtonCommand(nCommand, TRUE);
    return TRUE;
}

// As in a menu, the button under the mouse is the pressed one.
void CZynDropDownToolBar::OnMouseMove(UINT flags, CPoint point)
{
    if (!GetDropDownFrame()) {
        CZynToolBar::OnMouseMove(flags, point);
        return;
    }
    if (point == m_ptLastMouse)
        return;
    m_ptLastMouse = point;
    int nHot = HitTest(point);
    if (const CZynToolbarButton* pButton = GetButton(nHot);
        pButton && (pButton->IsSeparator() || (pButton->IsDisabled() && !AllowsDisabledHighlight())))
        nHot = -1;
    if (nHot == m_nHot)
        return;
    const int nOld = std::exchange(m_nHot, nHot);
    m_nPressed = nHot;
    if (nOld >= 0)
        SetButtonStyle(nOld, GetButtonStyle(nOld) & ~UINT(CZynToolbarButton::Pressed));
    if (nHot >= 0)
        SetButtonStyle(nHot, GetButtonStyle(nHot) | CZynToolbarButton::Pressed);
    InvalidateButton(nOld);
    InvalidateButton(nHot);
    SetHighlightedButton(nHot);
    if (nHot >= 0)
        ShowCommandMessageString(GetItemID(nHot));
    else if (CWnd* pTarget = GetCommandTarget())
        pTarget->SendMessage(WM_SETMESSAGESTRING, AFX_IDS_IDLEMESSAGE);
    UpdateWindow();
}

void CZynDropDownToolBar::OnLButtonDown(UINT flags, CPoint point)
{
    if (CZynDropDownFrame* pFrame = GetDropDownFrame(); pFrame && IsOutside(point))
        pFrame->Close();
    else
        CZynToolBar::OnLButtonDown(flags, point);
}

void CZynDropDownToolBar::OnLButtonUp(UINT flags, CPoint point)
{
    CZynDropDownFrame* pFrame = GetDropDownFrame();
    if (!pFrame || m_bCustomizeMode) {
        CZynToolBar::OnLButtonUp(flags, point);
        return;
    }
    if (IsOutside(point)) {
        pFrame->Close();
        return;
    }
    const HWND hwnd = m_hWnd;
    m_nPressed = m_nHot;
    if (m_nHot >= 0)
        SetButtonStyle(m_nHot, GetButtonStyle(m_nHot) & ~UINT(CZynToolbarButton::Pressed));
    CZynToolBar::OnLButtonUp(flags, point);
    if (::IsWindow(hwnd) && pFrame->IsWindowVisible())
        SetCapture(); // the next press beside it closes the frame
}

// --- Its frame

BEGIN_MESSAGE_MAP(CZynDropDownFrame, CMiniFrameWnd)
ON_WM_CREATE()
ON_WM_CLOSE()
ON_WM_DESTROY()
ON_WM_SIZE()
ON_WM_ERASEBKGND()
ON_WM_PAINT()
ON_WM_MOUSEACTIVATE()
ON_WM_ACTIVATEAPP()
END_MESSAGE_MAP()

BOOL CZynDropDownFrame::Create(CWnd* pParent, int x, int y, CZynDropDownToolBar* pSource)
{
    m_pSource = pSource;
    m_ptPlace = CPoint(x, y);
    if (x == -1 && y == -1) {
        m_ptPlace = CPoint(0, 0);
        if (AfxGetSafeHwnd(pParent)) {
            m_ptPlace = CPoint(5, 5);
            pParent->ClientToScreen(&m_ptPlace);
        }
    }
    DWORD dwExStyle = 0;
    CWnd* pOwner = pParent;
    if (AfxGetSafeHwnd(pParent)) {
        dwExStyle = pParent->GetExStyle() & WS_EX_LAYOUTRTL;
        if (pParent->GetOwner())
            pOwner = pParent->GetOwner();
    }
    LPCTSTR lpszClass = AfxRegisterWndClass(CS_SAVEBITS, ::LoadCursorW(nullptr, IDC_ARROW), HBRUSH(COLOR_BTNFACE + 1));
    if (!CMiniFrameWnd::CreateEx(dwExStyle, lpszClass, nullptr, WS_POPUP, CRect(m_ptPlace, CSize(0, 0)), pOwner))
        return FALSE;
    ShowWindow(SW_SHOWNOACTIVATE);
    return TRUE;
}

bool CZynDropDownFrame::IsParentHorizontal() const
{
    const auto* pBar = DYNAMIC_DOWNCAST(CZynToolBar, m_pParentButton ? m_pParentButton->m_pWndParent : nullptr);
    return !pBar || pBar->IsHorizontal();
}

int CZynDropDownFrame::OnCreate(LPCREATESTRUCT create)
{
    if (CMiniFrameWnd::OnCreate(create) == -1 || !m_pSource)
        return -1;
    auto* pObject = m_pSource->GetRuntimeClass()->CreateObject();
    m_pToolBar.reset(DYNAMIC_DOWNCAST(CZynDropDownToolBar, pObject));
    if (!m_pToolBar) {
        delete pObject;
        return -1;
    }
    // It stands across the bar that it drops from.
    const DWORD dwAlign =
        IsParentHorizontal() ? CBRS_ALIGN_LEFT | CBRS_ALIGN_RIGHT : CBRS_ALIGN_TOP | CBRS_ALIGN_BOTTOM;
    if (!m_pToolBar->CreateEx(this, TBSTYLE_FLAT, WS_CHILD | WS_VISIBLE | dwAlign, CRect(1, 1, 1, 1),
                              AFX_IDW_TOOLBAR + 39))
        return -1;
    m_pToolBar->SetBarStyle(m_pToolBar->GetBarStyle() & ~DWORD(CBRS_GRIPPER));
    const auto from = m_pSource->m_LockedImages.All(), to = m_pToolBar->m_LockedImages.All();
    for (size_t i = 0; i < from.size(); ++i)
        from[i]->ShareTo(*to[i]);
    m_pToolBar->m_LockedSizes = m_pSource->m_LockedSizes;
    m_pToolBar->m_bLockedNoDpiScaling = m_pSource->m_bLockedNoDpiScaling;
    CWnd* pOwner = m_pSource->GetOwner();
    m_pToolBar->SetOwner(pOwner ? pOwner : m_pSource->GetParent());
    for (int i = 0; i < m_pSource->GetCount(); ++i)
        m_pToolBar->InsertButton(*m_pSource->GetButton(i));
    RecalcLayout();
    m_pToolBar->SetCapture(); // the mouse button is still down
    return 0;
}

void CZynDropDownFrame::RecalcLayout(BOOL)
{
    if (!m_hWnd || !m_pToolBar || !m_pToolBar->GetSafeHwnd())
        return;
    const CSize size = m_pToolBar->GetPopupBarSize(IsParentHorizontal()) + CSize(6, 8);
    const CRect rectWork = CZynCommonTools::GetMonitorRectFromPoint(m_ptPlace);
    CPoint place = m_ptPlace;
    CWnd* pParentBar = m_pParentButton ? m_pParentButton->m_pWndParent : nullptr;
    if (place.x + size.cx > rectWork.right) {
        place.x = rectWork.right - size.cx - 1;
        if (!IsParentHorizontal()) {
            CRect rectBar;
            pParentBar->GetWindowRect(rectBar);
            place.x = rectBar.left - size.cx;
        }
    }
    if (place.y + size.cy > rectWork.bottom) {
        place.y -= m_pParentButton ? m_pParentButton->m_rect.Height() + size.cy + 4 : size.cy;
        place.y = std::max(place.y, rectWork.top);
    }
    SetWindowPos(nullptr, place.x, place.y, size.cx, size.cy, SWP_NOACTIVATE | SWP_NOZORDER);
}

void CZynDropDownFrame::OnSize(UINT, int cx, int cy)
{
    if (m_pToolBar && m_pToolBar->GetSafeHwnd())
        m_pToolBar->CWnd::SetWindowPos(nullptr, 2, 2, cx - 4, cy - 4, SWP_NOACTIVATE | SWP_NOZORDER);
}

void CZynDropDownFrame::OnPaint()
{
    CZynPaintDC dc(this);
    CRect rect;
    GetClientRect(rect);
    dc.FillRect(rect, &SystemInfo().m_brBarFace);
    if (m_pToolBar)
        CZynVisualManager::GetInstance()->DrawToolbarFrameBorder(&dc, m_pToolBar.get(), rect, CRect(2, 2, 2, 2));
}

void CZynDropDownFrame::Close()
{
    ShowWindow(SW_HIDE);
    PostMessage(WM_CLOSE);
}

void CZynDropDownFrame::OnClose()
{
    DestroyWindow();
}

void CZynDropDownFrame::OnActivateApp(BOOL active, DWORD)
{
    if (!active && !CZynToolBar::m_bCustomizeMode)
        PostMessage(WM_CLOSE);
}

void CZynDropDownFrame::OnDestroy()
{
    if (m_pToolBar && ::GetCapture() == m_pToolBar->GetSafeHwnd())
        ::ReleaseCapture();
    if (CZynDropDownToolbarButton* pButton = std::exchange(m_pParentButton, nullptr)) {
        pButton->m_pFrame = nullptr;
        pButton->m_nStyle &= ~UINT(CZynToolbarButton::Pressed);
        pButton->Redraw();
        // The bar still waits for the mouse button to come up.
        if (CWnd* pBar = pButton->m_pWndParent; AfxGetSafeHwnd(pBar)) {
            CPoint point;
            ::GetCursorPos(&point);
            pBar->ScreenToClient(&point);
            pBar->SendMessage(WM_LBUTTONUP, 0, MAKELPARAM(point.x, point.y));
        }
    }
    CMiniFrameWnd::OnDestroy();
}

void CZynDropDownFrame::PostNcDestroy()
{
    delete this;
}

// --- The button

CZynDropDownToolbarButton::CZynDropDownToolbarButton(LPCTSTR lpszName, CZynDropDownToolBar* pToolBar)
    : m_pDropDownToolBar(pToolBar), m_strName(lpszName)
{
    m_bLocked = TRUE;
    if (pToolBar && pToolBar->GetCount() > 0)
        SetDefaultCommand(pToolBar->GetItemID(0));
}

CZynDropDownToolbarButton::~CZynDropDownToolbarButton()
{
    StopDelay();
    if (m_pFrame) {
        m_pFrame->m_pParentButton = nullptr;
        m_pFrame->Close();
    }
}

CZynDropDownToolBar* CZynDropDownToolbarButton::GetDropDownToolBar() const
{
    return CZynToolBar::GetAllToolbars().Find(m_pDropDownToolBar) ? m_pDropDownToolBar : nullptr;
}

int CZynDropDownToolbarButton::SetDefaultCommand(UINT nCommand)
{
    CZynDropDownToolBar* pToolBar = GetDropDownToolBar();
    if (!pToolBar)
        return 0;
    m_nID = nCommand;
    const CZynToolbarButton* pButton = pToolBar->FindButton(nCommand);
    if (!pButton)
        return 0;
    m_nCurrentImage = pButton->GetImage();
    m_bCurrentUserTool = pButton->m_bUserButton;
    m_strCurrentText = pButton->m_strText;
    Redraw();
    return int(nCommand);
}

void CZynDropDownToolbarButton::OnChangeParentWnd(CWnd* parent)
{
    CZynToolbarButton::OnChangeParentWnd(parent);
    m_bText = FALSE;
    m_strText.Empty();
    m_bUserButton = FALSE;
}

void CZynDropDownToolbarButton::CopyFrom(const CZynToolbarButton& other)
{
    CZynToolbarButton::CopyFrom(other);
    const auto* pOther = DYNAMIC_DOWNCAST(CZynDropDownToolbarButton, const_cast<CZynToolbarButton*>(&other));
    if (!pOther)
        return;
    m_pDropDownToolBar = pOther->m_pDropDownToolBar;
    m_strName = pOther->m_strName;
    m_nCurrentImage = pOther->m_nCurrentImage;
    m_strCurrentText = pOther->m_strCurrentText;
    m_bCurrentUserTool = pOther->m_bCurrentUserTool;
}

void CZynDropDownToolbarButton::Serialize(CArchive& archive)
{
    CZynToolbarButton::Serialize(archive);
    if (archive.IsStoring()) {
        const CZynDropDownToolBar* pToolBar = GetDropDownToolBar();
        archive << int(pToolBar ? pToolBar->m_nResourceId : 0) << m_strName << m_nCurrentImage;
        return;
    }
    int nResource = 0;
    archive >> nResource >> m_strName >> m_nCurrentImage;
    m_pDropDownToolBar = nullptr;
    for (POSITION pos = CZynToolBar::GetAllToolbars().GetHeadPosition(); pos && !m_pDropDownToolBar;) {
        auto* pBar = DYNAMIC_DOWNCAST(CZynDropDownToolBar, CZynToolBar::GetAllToolbars().GetNext(pos));
        if (pBar && pBar->GetSafeHwnd() && nResource != 0 && int(pBar->m_nResourceId) == nResource)
            m_pDropDownToolBar = pBar;
    }
    SetDefaultCommand(m_nID);
}

// --- Opening

void CZynDropDownToolbarButton::StopDelay()
{
    if (m_pWaiting != this)
        return;
    ::KillTimer(nullptr, std::exchange(m_nDelayTimer, 0));
    m_pWaiting = nullptr;
}

BOOL CZynDropDownToolbarButton::OnClick(CWnd*, BOOL)
{
    if (m_pWaiting)
        m_pWaiting->StopDelay();
    m_pWaiting = this;
    m_nDelayTimer = ::SetTimer(nullptr, 0, m_nDropDownDelay, &OnDelayOver);
    return FALSE;
}

void CZynDropDownToolbarButton::OnDelayOver(HWND, UINT, UINT_PTR nTimer, DWORD)
{
    CZynDropDownToolbarButton* pButton = m_pWaiting;
    if (!pButton || nTimer != m_nDelayTimer) {
        ::KillTimer(nullptr, nTimer);
        return;
    }
    pButton->StopDelay();
    pButton->DropDownToolbar();
}

BOOL CZynDropDownToolbarButton::OnClickUp()
{
    StopDelay(); // a short click runs the command
    if (!m_pFrame)
        return FALSE;
    m_pFrame->Close();
    return TRUE;
}

BOOL CZynDropDownToolbarButton::DropDownToolbar()
{
    CZynDropDownToolBar* pToolBar = GetDropDownToolBar();
    if (!pToolBar || m_pFrame || !AfxGetSafeHwnd(m_pWndParent))
        return FALSE;
    const auto* pParentBar = DYNAMIC_DOWNCAST(CZynToolBar, m_pWndParent);
    const BOOL bMirrored = (m_pWndParent->GetExStyle() & WS_EX_LAYOUTRTL) != 0;
    CPoint point(bMirrored ? m_rect.right + 1 : m_rect.left - 1, m_rect.bottom);
    if (pParentBar && !pParentBar->IsHorizontal())
        point = CPoint(bMirrored ? m_rect.left - 1 : m_rect.right + 1, m_rect.top);
    m_pWndParent->ClientToScreen(&point);
    m_pFrame = new CZynDropDownFrame;
    m_pFrame->m_pParentButton = this;
    if (!m_pFrame->Create(m_pWndParent, point.x, point.y, pToolBar)) {
        m_pFrame = nullptr; // it has deleted itself
        return FALSE;
    }
    Redraw();
    return TRUE;
}

// --- Look

int CZynDropDownToolbarButton::GetTriangleSize() const
{
    return CZynCommonTools::ScaleByDpi(7, m_pWndParent);
}

CSize CZynDropDownToolbarButton::OnCalculateSize(CDC* dc, const CSize& sizeDefault, BOOL horz)
{
    if (const CZynDropDownToolBar* pToolBar = GetDropDownToolBar(); !HasCommand() && pToolBar && pToolBar->GetCount())
        SetDefaultCommand(pToolBar->GetItemID(0));
    const CZynValueScope image(m_nImage, m_nCurrentImage), shown(m_bImage, TRUE);
    CSize size = CZynToolbarButton::OnCalculateSize(dc, sizeDefault, horz);
    if (m_bVisible)
        size.cx += CZynToolBar::IsLargeIcons() ? GetTriangleSize() + 2 : GetTriangleSize() / 2 + 1;
    return size;
}

void CZynDropDownToolbarButton::DrawTriangle(CDC* dc, BOOL highlight, int nSize) const
{
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    const int nShift = IsPressed() && pManager->ShiftPressedButtonContent() ? 1 : 0;
    const int nLeg = CZynToolBar::IsLargeIcons() ? nSize : nSize / 2 + 1;
    const int nGap = CZynCommonTools::ScaleByDpi(3, m_pWndParent);
    const CPoint corner(m_rect.right - nGap + nShift, m_rect.bottom - nGap + nShift);
    const POINT points[] = {{corner.x - nLeg, corner.y}, {corner.x, corner.y}, {corner.x, corner.y - nLeg}};

    const int nState = highlight ? Hot : IsPressed() || IsChecked() ? Marked : Normal;
    CBrush brush(IsDisabled()
                     ? SystemInfo().m_clrBtnShadow
                     : pManager->GetToolbarButtonTextColor(const_cast<CZynDropDownToolbarButton*>(this), nState));
    CBrush* pOldBrush = dc->SelectObject(&brush);
    CGdiObject* pOldPen = dc->SelectStockObject(NULL_PEN);
    dc->Polygon(points, 3);
    dc->SelectObject(pOldBrush);
    dc->SelectObject(static_cast<CPen*>(pOldPen));
}

void CZynDropDownToolbarButton::OnDraw(CDC* dc, const CRect& rect, CZynImageStrip*, BOOL horz, BOOL customize,
                                       BOOL highlight, BOOL border, BOOL grayDisabled)
{
    const CZynValueScope highlighted(m_bHighlighted, highlight);
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    FillBackground(dc, rect, highlight);
    const int nSize = GetTriangleSize();
    const BOOL bLarge = CZynToolBar::IsLargeIcons();
    if (CZynDropDownToolBar* pToolBar = GetDropDownToolBar()) {
        CZynToolBarImages& images = pToolBar->m_LockedImages;
        CZynImageStrip* pStrip = bLarge && images.m_large.GetCount() > 0 ? &images.m_large : &images.m_images;
        if (m_bCurrentUserTool)
            pStrip = CZynToolBar::GetUserImages();
        const double dScale = pToolBar->m_bLockedNoDpiScaling ? 1.0 : CZynCommonTools::GetDpiScale(m_pWndParent);
        if (pStrip && dScale != 1 && pStrip->m_dScale == 1 && !CZynSystemInfo::IsPerMonitorDpiAwareV2())
            pStrip->Scale(dScale);
        const CSize sizeImage = bLarge ? pToolBar->m_LockedSizes.m_largeImage : pToolBar->m_LockedSizes.m_image;
        const CSize sizeDest(int(sizeImage.cx * dScale + 0.5), int(sizeImage.cy * dScale + 0.5));

        CString strText = m_strText;
        if (m_bTextBelow && horz)
            strText = m_strCurrentText.IsEmpty() ? CZynCommonTools::LoadTooltipText(m_nID) : m_strCurrentText;
        const CZynValueScope drawing(m_bDrawingImage, TRUE), background(m_bNoBackground, TRUE), shown(m_bImage, TRUE);
        const CZynValueScope image(m_nImage, m_nCurrentImage), user(m_nUserImage, m_nCurrentImage);
        const CZynValueScope isUser(m_bUserButton, m_bCurrentUserTool);
        const CZynValueScope text(m_strText, strText);
        CRect rectContent = rect;
        rectContent.right -= (bLarge ? 2 * nSize : nSize) / 2 + 1;
        CZynImageDrawState state;
        const BOOL bImages = pStrip && pStrip->GetCount() > 0 && pStrip->PrepareDraw(state, sizeDest, FALSE, TRUE);
        CZynToolbarButton::OnDraw(dc, rectContent, bImages ? pStrip : nullptr, horz, customize, highlight, FALSE,
                                  grayDisabled);
        if (bImages)
            pStrip->EndDraw(state);
    }
    DrawTriangle(dc, highlight, nSize);

    if (customize || !border || !HasBorder())
        return;
    if (m_pFrame || IsPressed() || IsChecked())
        pManager->DrawButtonBorder(dc, this, rect, Marked);
    else if (highlight && !IsDisabled() && !IsIndeterminate())
        pManager->DrawButtonBorder(dc, this, rect, Hot);
}

int CZynDropDownToolbarButton::OnDrawOnCustomizeList(CDC* dc, const CRect& rect, BOOL selected)
{
    const CZynValueScope text(m_strText, m_strName);
    return CZynToolbarButton::OnDrawOnCustomizeList(dc, rect, selected);
}

// --- In menus and customization

BOOL CZynDropDownToolbarButton::ExportToMenuButton(CZynToolbarMenuButton& button) const
{
    CZynToolbarButton::ExportToMenuButton(button);
    const CZynDropDownToolBar* pToolBar = GetDropDownToolBar();
    if (!pToolBar)
        return FALSE;
    CMenu menu;
    menu.CreatePopupMenu();
    for (int i = 0; i < pToolBar->GetCount(); ++i) {
        const CZynToolbarButton* pButton = pToolBar->GetButton(i);
        if (pButton->IsSeparator()) {
            menu.AppendMenu(MF_SEPARATOR);
            continue;
        }
        const CString strText =
            pButton->m_strText.IsEmpty() ? CZynCommonTools::LoadTooltipText(pButton->m_nID) : pButton->m_strText;
        menu.AppendMenu(MF_STRING, pButton->m_nID, strText);
    }
    button.m_nID = 0;
    button.m_strText = m_strName;
    button.SetImage(NoImage);
    button.m_bImage = FALSE;
    button.CreateFromMenu(menu.GetSafeHmenu());
    return TRUE;
}

BOOL CZynDropDownToolbarButton::OnCustomizeMenu(CMenu* menu)
{
    // Its look is that of the current command.
    for (UINT nCommand : {IDC_ZYN_BUTTON_COPY_IMAGE, IDC_ZYN_BUTTON_APPEARANCE, IDC_ZYN_BUTTON_IMAGE,
                          IDC_ZYN_BUTTON_TEXT, IDC_ZYN_BUTTON_IMAGE_TEXT})
        menu->EnableMenuItem(nCommand, MF_BYCOMMAND | MF_GRAYED);
    return TRUE;
}
