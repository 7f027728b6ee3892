#include "dialogs/ZynDialog.h"

#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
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

BOOL CZynDialog::Create(UINT nIDTemplate, CWnd* pParentWnd)
{
    if (m_bPreferLibraryResources)
        m_pResourceScope = std::make_unique<CZynResourceScope>();
    return CDialog::Create(nIDTemplate, pParentWnd);
}

INT_PTR CZynDialog::DoModal()
{
    if (m_bPreferLibraryResources && !m_pResourceScope)
        m_pResourceScope = std::make_unique<CZynResourceScope>();
    return CDialog::DoModal();
}

// The template is loaded; everything else is the application's again.
void CZynDialog::PreInitDialog()
{
    m_pResourceScope.reset();
    CDialog::PreInitDialog();
}

int CZynDialog::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    return CDialog::OnCreate(lpCreateStruct) == -1 ? -1 : m_Support.OnCreate();
}

BOOL CZynDialog::OnInitDialog()
{
    if (CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu(); menu && menu->IsFloaty())
        menu->SendMessage(WM_CLOSE);
    if (this == AfxGetMainWnd())
        CZynImageStrip::SetRTL((GetExStyle() & WS_EX_LAYOUTRTL) != 0);
    if (m_bCancelCapture && CWnd::GetCapture())
        CWnd::GetCapture()->SendMessage(WM_CANCELMODE);
    CDialog::OnInitDialog();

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
    m_Support.LoadDynamicLayout(m_lpszTemplateName);
    return TRUE;
}

// --- What the application chooses

void CZynDialog::SetThemedLook(BOOL bOn, BOOL bCaption, const CList<int, int>* pExcludedIds)
{
    m_Support.SetThemedLook(bOn, bOn && bCaption && !IsLightBox(), pExcludedIds);
}

void CZynDialog::EnableControlsLayout(BOOL bEnable, CRuntimeClass* pLayoutClass, BOOL bSizeGrip, BOOL bResourceLayout)
{
    m_Support.EnableControlsLayout(bEnable, pLayoutClass, bSizeGrip && !IsLightBox(), bResourceLayout);
}

void CZynDialog::SetBackgroundColor(COLORREF clr, BOOL bRedraw)
{
    m_brBackground.DeleteObject();
    if (clr != COLORREF(-1))
        m_brBackground.CreateSolidBrush(clr);
    if (bRedraw && m_hWnd) {
        Invalidate();
        UpdateWindow();
    }
}

void CZynDialog::EnableGroupBoxDrawing(BOOL bEnable)
{
    if (!m_hWnd)
        m_Support.m_bDrawGroupBoxes = bEnable;
}

void CZynDialog::SetFooterArea(const CRect& rect, BOOL bRedraw)
{
    m_rectFooter = rect;
    if (bRedraw && m_hWnd)
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN | RDW_FRAME | RDW_UPDATENOW);
}

void CZynDialog::SetMainWindowRTL(BOOL bRTL)
{
    if (this == AfxGetMainWnd())
        CZynImageStrip::SetRTL(bRTL);
}

// --- Background

BOOL CZynDialog::FillBackground(CDC* pDC, CRect rect)
{
    if (m_brBackground.GetSafeHandle()) {
        pDC->FillRect(rect, &m_brBackground);
        return TRUE;
    }
    if (!m_Support.IsThemedLook())
        return FALSE;
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    if (!theme->FillDialogBackground(pDC, this, rect))
        ::FillRect(pDC->m_hDC, rect, theme->GetDialogBackBrush(this));
    return TRUE;
}

BOOL CZynDialog::OnEraseBkgnd(CDC* pDC)
{
    CZynDpiContextScope dpi(this);
    CRect client;
    GetClientRect(client);
    const bool isThemed = m_Support.IsThemedLook();
    const bool isOwn = m_brBackground.GetSafeHandle() || m_Support.HasBackgroundImage() || isThemed;
    const bool isTiled = m_Support.HasBackgroundImage() && m_Support.GetBackgroundImageLocation() == 0;
    if (!isOwn || !isTiled) {
        if (isThemed && !m_brBackground.GetSafeHandle() && m_Support.IsWhiteBackground())
            pDC->FillSolidRect(client, RGB(255, 255, 255));
        else if (!FillBackground(pDC, client))
            CDialog::OnEraseBkgnd(pDC);
    }
    if (isOwn) {
        CPoint offset;
        GetScrollOffset(offset);
        m_Support.DrawBackgroundImage(pDC, client - offset);
        DrawBackgroundImage(pDC, client);
    }
    if (HasFooterArea()) {
        CZynVisualManager* theme = CZynVisualManager::GetInstance();
        if (isThemed) {
            theme->DrawDialogDecoration(pDC, this, m_rectFooter);
        } else if (isOwn) {
            theme->CZynVisualManager::DrawDialogDecoration(pDC, this, m_rectFooter);
        } else if (!SystemInfo().IsHighContrastMode()) {
            const COLORREF face = SystemInfo().m_clrBtnFace;
            CZynGdiPainter painter(*pDC);
            painter.DrawLineAlpha(m_rectFooter.left, m_rectFooter.top, m_rectFooter.right, m_rectFooter.top,
                                  CZynGdiPainter::DarkerColor(face, 0.1));
            painter.DrawLineAlpha(m_rectFooter.left, m_rectFooter.top + 1, m_rectFooter.right, m_rectFooter.top + 1,
                                  CZynGdiPainter::LighterColor(face, 0.1));
        }
    }
    m_Support.DrawSizeGrip(pDC);
    m_Support.DrawBands(pDC);
    m_Support.DrawGroupBoxes(pDC);
    m_Support.DrawInfoTipMarkers(pDC);
    return TRUE;
}

HBRUSH CZynDialog::OnCtlColor(CDC* pDC, CWnd* pWnd, UINT nCtlColor)
{
    if (m_brBackground.GetSafeHandle() || m_Support.HasBackgroundImage() || m_Support.IsThemedLook())
        if (HBRUSH brush = m_Support.OnCtlColor(pDC, pWnd, nCtlColor))
            return brush;
    return CDialog::OnCtlColor(pDC, pWnd, nCtlColor);
}

// --- Messages

LRESULT CZynDialog::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    return m_Support.Handle(message, wParam, lParam, [this](UINT message, WPARAM wParam, LPARAM lParam) {
        return CDialog::WindowProc(message, wParam, lParam);
    });
}

void CZynDialog::OnSize(UINT nType, int cx, int cy)
{
    CZynValueScope sizing(m_Support.m_bInLayout, TRUE);
    if (m_Support.IsOwnerDrawnFrame()) {
        WINDOWPOS place{};
        place.flags = SWP_FRAMECHANGED;
        m_Support.OnWindowPosChanged(&place);
        PostMessage(ZYLM_ONUPDATECAPTION, 1);
    }
    m_Support.UpdateInfoTipToolRect();
    if (nType == SIZE_MINIMIZED || nType == SIZE_MAXIMIZED || m_bMaximized) {
        CDialog::OnSize(nType, cx, cy);
        m_bMaximized = nType == SIZE_MAXIMIZED;
    }
    UpdateSizeGrip();
}

void CZynDialog::OnStyleChanged(int nStyleType, LPSTYLESTRUCT lpStyleStruct)
{
    CDialog::OnStyleChanged(nStyleType, lpStyleStruct);
    if (nStyleType == GWL_EXSTYLE && ((lpStyleStruct->styleOld ^ lpStyleStruct->styleNew) & WS_EX_LAYOUTRTL))
        SetMainWindowRTL((lpStyleStruct->styleNew & WS_EX_LAYOUTRTL) != 0);
}

void CZynDialog::OnSysColorChange()
{
    CDialog::OnSysColorChange();
    if (this == AfxGetMainWnd()) {
        SystemInfo().UpdateSysColors();
        CZynVisualManager::GetInstance()->SetupColors();
    }
}

void CZynDialog::OnSettingChange(UINT uFlags, LPCTSTR lpszSection)
{
    CDialog::OnSettingChange(uFlags, lpszSection);
    if (this == AfxGetMainWnd() || (!AfxGetMainWnd() && !GetParent())) {
        SystemInfo().UpdateIconSizes();
        SystemInfo().OnSettingChange(lpszSection, this);
    }
}

BOOL CZynDialog::OnCommand(WPARAM wParam, LPARAM lParam)
{
    return m_Support.OnCommand(wParam, lParam) || CDialog::OnCommand(wParam, lParam);
}

BOOL CZynDialog::PreTranslateMessage(MSG* pMsg)
{
    return m_Support.PreTranslateMessage(pMsg) || CDialog::PreTranslateMessage(pMsg);
}

BOOL CZynDialog::ContinueModal()
{
    m_Support.OnContinueModal();
    return CDialog::ContinueModal();
}

// A dialog inside a tasks pane stays; the pane may close it.
void CZynDialog::OnOK()
{
    if (!IsOfClass(GetParent(), "CZynTasksPane"))
        CDialog::OnOK();
}

void CZynDialog::OnCancel()
{
    if (!IsOfClass(GetParent(), "CZynTasksPane"))
        CDialog::OnCancel();
}
