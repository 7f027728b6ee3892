#include "menus/ZynOutlookBar.h"

#include "bars/docking/ZynDockManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynRegistry.h"
#include "core/ZynValueScope.h"
#include "core/ZynWorkspace.h"
#include "drawing/ZynMemoryDC.h"
#include "menus/ZynOutlookWnd.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynOutlookBarDockingPane, CZynDockingCBWrapper, VERSIONABLE_SCHEMA | 2)

CZynOutlookBarDockingPane::CZynOutlookBarDockingPane()
{
    m_pTabbedBarClass = RUNTIME_CLASS(CZynOutlookBar);
    m_bAutoDelete = TRUE;
}

IMPLEMENT_SERIAL(CZynOutlookBar, CZynBaseTabbedBar, 1)

BEGIN_MESSAGE_MAP(CZynOutlookBar, CZynBaseTabbedBar)
ON_WM_CREATE()
ON_WM_PAINT()
END_MESSAGE_MAP()

CZynOutlookBar::CZynOutlookBar()
{
    m_bVisualManagerStyle = TRUE;
}

CZynOutlookBar::~CZynOutlookBar()
{
    while (!m_lstCustomPages.IsEmpty())
        delete m_lstCustomPages.RemoveHead();
}

BOOL CZynOutlookBar::Create(LPCTSTR lpszCaption, CWnd* pParentWnd, const RECT& rect, UINT nID, DWORD dwStyle,
                            DWORD dwOptions, DWORD dwExStyle)
{
    m_strBarName = lpszCaption;
    if (!CreateEx(dwExStyle, lpszCaption, pParentWnd, rect, FALSE, nID, dwStyle, ZYN_TABS_OUTLOOK, dwOptions))
        return FALSE;
    CZynDockManager* pDockManager = CZynCommonTools::GetDockManager(pParentWnd);
    if (dwOptions & ZYN_BAR_RESIZE) {
        EnableDocking(CBRS_ALIGN_ANY);
        if (pDockManager)
            pDockManager->DockControlBar(this);
    } else if (pDockManager) {
        pDockManager->AddControlBar(this);
    }
    return TRUE;
}

int CZynOutlookBar::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CZynBaseTabbedBar::OnCreate(lpCreateStruct) == -1)
        return -1;
    auto pTabs = std::make_unique<CZynOutlookWnd>();
    pTabs->m_bWrapWindows = TRUE;
    pTabs->m_pWrapperClass = RUNTIME_CLASS(CZynOutlookBarDockingPane);
    if (!pTabs->Create(CRect(0, 0, lpCreateStruct->cx, lpCreateStruct->cy), this, 101))
        return -1;
    m_pTabWnd = pTabs.release();
    if (CanFloat())
        m_pTabWnd->SetSingleTabHidden(TRUE);
    return 0;
}

CZynOutlookWnd* CZynOutlookBar::GetOutlookWnd() const
{
    return static_cast<CZynOutlookWnd*>(m_pTabWnd);
}

void CZynOutlookBar::SetCaptionFont(CFont* pFont)
{
    m_pCaptionFont = pFont;
    if (AfxGetSafeHwnd(m_pTabWnd))
        m_pTabWnd->RedrawWindow();
}

void CZynOutlookBar::EnableNavigationPane(BOOL bEnable, BOOL bToolBarOnly)
{
    m_bNavigationPane = bEnable;
    m_bToolBarOnly = bToolBarOnly;
    if (m_pTabWnd)
        GetOutlookWnd()->UpdateNavigationPane();
}

void CZynOutlookBar::OnPaint()
{
    CPaintDC dcPaint(this);
    CZynMemoryDC dcMemory(dcPaint, this);
    CRect rect;
    GetClientRect(rect);
    CZynVisualManager::GetInstance()->DrawBarBackground(&dcMemory.GetDC(), this, rect, rect);
}

// --- Docking

void CZynOutlookBar::GetTabArea(CRect& rectTop, CRect& rectBottom) const
{
    rectTop.SetRectEmpty();
    rectBottom.SetRectEmpty();
    if (CanFloat()) {
        if (m_pTabWnd)
            m_pTabWnd->GetTabArea(rectTop, rectBottom);
    } else {
        GetClientRect(rectTop);
        ClientToScreen(rectTop);
    }
}

BOOL CZynOutlookBar::CanAcceptBar(CZynBaseControlBar* pBar) const
{
    if (!pBar || m_bNavigationPane)
        return FALSE;
    if (!CanFloat())
        return pBar->IsKindOf(RUNTIME_CLASS(CZynOutlookBarDockingPane)) ||
               pBar->IsKindOf(RUNTIME_CLASS(CZynOutlookBarPane)) || pBar->IsKindOf(RUNTIME_CLASS(CZynOutlookBar));
    return pBar->IsKindOf(RUNTIME_CLASS(CZynDockingControlBar)) && (IsDocked() || IsInMultiMiniFrame());
}

int CZynOutlookBar::SmartDockingHitTest(CPoint point, int nSensitivity)
{
    if (GetVisibleTabsNum() == 0 || HitTest(point, TRUE) == HTCAPTION)
        return SmartHitTab;
    CRect rectTop, rectBottom;
    GetTabArea(rectTop, rectBottom);
    if (!rectTop.IsRectEmpty())
        rectTop.bottom += nSensitivity;
    if (!rectBottom.IsRectEmpty())
        rectBottom.top -= nSensitivity;
    if (rectTop.PtInRect(point) || rectBottom.PtInRect(point))
        return SmartHitTab;
    int nHit = CZynBaseTabbedBar::SmartDockingHitTest(point, nSensitivity);
    return nHit == SmartHitSide && !CanFloat() ? SmartHitNone : nHit;
}

BOOL CZynOutlookBar::DetachControlBar(CWnd* pBar, int nTab, int nMethod, BOOL bHide)
{
    return GetTabsNum() >= 2 && CZynBaseTabbedBar::DetachControlBar(pBar, nTab, nMethod, bHide);
}

void CZynOutlookBar::GetTabCaption(CString& strLabel, CString& strToolTip, HICON& hIcon, BOOL& bDestroyIcon)
{
    CZynBaseTabbedBar::GetTabCaption(strLabel, strToolTip, hIcon, bDestroyIcon);
    if (!m_strBarName.IsEmpty())
        strLabel = m_strBarName;
}

COLORREF CZynOutlookBar::GetCaptionVisualState(int nState) const
{
    return m_bVisualManagerStyle ? CZynBaseTabbedBar::GetCaptionVisualState(nState) : SystemInfo().m_clrBarShadow;
}

// --- Pages of the user

CZynOutlookBarPane* CZynOutlookBar::FindCustomPage(int nId) const
{
    for (POSITION pos = m_lstCustomPages.GetHeadPosition(); pos;) {
        auto* pPage = static_cast<CZynOutlookBarPane*>(m_lstCustomPages.GetNext(pos));
        if (AfxGetSafeHwnd(pPage) && pPage->GetDlgCtrlID() == nId)
            return pPage;
    }
    return nullptr;
}

CZynOutlookBarPane* CZynOutlookBar::AddCustomPage(LPCTSTR lpszTitle)
{
    for (int nId = FirstCustomPageId; nId < FirstCustomPageId + CustomPageIds; nId++)
        if (!FindCustomPage(nId))
            return CreateCustomPage(nId, lpszTitle, nullptr, FALSE);
    return nullptr;
}

BOOL CZynOutlookBar::RemoveCustomPage(CZynOutlookBarPane* pPage)
{
    POSITION pos = m_lstCustomPages.Find(pPage);
    if (!pos)
        return FALSE;
    m_lstCustomPages.RemoveAt(pos);
    CWnd* pWrapper = pPage->GetParent();
    RemoveControlBar(pPage);
    pPage->DestroyWindow();
    delete pPage;
    if (AfxGetSafeHwnd(pWrapper) && pWrapper->IsKindOf(RUNTIME_CLASS(CZynOutlookBarDockingPane)))
        pWrapper->DestroyWindow();
    return TRUE;
}

CZynOutlookBarPane* CZynOutlookBar::CreateCustomPage(int nId, LPCTSTR lpszTitle, LPCTSTR lpszProfileName, BOOL bLoad)
{
    auto pPage = std::make_unique<CZynOutlookBarPane>();
    pPage->m_bLocked = FALSE; // its buttons are the user's, and stored
    if (!m_pTabWnd || !pPage->Create(this, CZynOutlookBarPane::Style, UINT(nId), 0))
        return nullptr;
    pPage->SetOwner(GetOwner() ? GetOwner() : GetParent());
    pPage->SetWindowText(lpszTitle);
    if (bLoad)
        pPage->LoadState(lpszProfileName, nId, UINT(nId));
    m_lstCustomPages.AddTail(pPage.get());
    m_pTabWnd->AddTab(pPage.get(), lpszTitle, -1, TRUE);
    return pPage.release();
}

CString CZynOutlookBar::GetPageTitle(CZynOutlookBarPane& page) const
{
    // A page in a wrapper has its title there, where the user may have changed it.
    int nTab = m_pTabWnd ? m_pTabWnd->GetTabFromHwnd(page.m_hWnd) : -1;
    CWnd* pTitled = nTab != -1 && m_pTabWnd->GetTabWndRaw(nTab) == &page ? &page : page.GetParent();
    CString strTitle;
    pTitled->GetWindowText(strTitle);
    return strTitle;
}

// --- State

CString CZynOutlookBar::GetCustomPagesKey(LPCTSTR lpszProfileName, int nIndex, UINT uiID) const
{
    CString strPath = GetRegistryPath(u"ZynOutlookBars", lpszProfileName), strKey;
    if (nIndex == -1)
        nIndex = GetDlgCtrlID();
    if (uiID == UINT(-1))
        strKey.Format(u"%sZynOutlookBar-%d", LPCTSTR(strPath), nIndex);
    else
        strKey.Format(u"%ssZynOutlookBar-%d%x", LPCTSTR(strPath), nIndex, uiID); // as it has always been stored
    return strKey;
}

BOOL CZynOutlookBar::SaveState(LPCTSTR lpszProfileName, int nIndex, UINT uiID)
{
    CZynBaseTabbedBar::SaveState(lpszProfileName, nIndex, uiID);
    CMemFile file;
    try {
        CArchive ar(&file, CArchive::store);
        ar << int(m_lstCustomPages.GetCount());
        for (POSITION pos = m_lstCustomPages.GetHeadPosition(); pos;) {
            auto* pPage = static_cast<CZynOutlookBarPane*>(m_lstCustomPages.GetNext(pos));
            int nId = pPage->GetDlgCtrlID();
            pPage->SaveState(lpszProfileName, nId, UINT(nId));
            ar << nId << GetPageTitle(*pPage);
        }
        ar << (m_pTabWnd ? GetOutlookWnd()->GetWantedPageButtons() : -1);
        ar.Close();
    } catch (CException* pException) {
        pException->Delete();
        return FALSE;
    }
    CString strKey = GetCustomPagesKey(lpszProfileName, nIndex, uiID);
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, FALSE);
    UINT nSize = UINT(file.GetLength());
    std::unique_ptr<BYTE, decltype(&free)> pData(file.Detach(), &free);
    return registry.CreateKey(strKey) && registry.Write(u"ZynOutlookCustomPages", pData.get(), nSize);
}

BOOL CZynOutlookBar::LoadState(LPCTSTR lpszProfileName, int nIndex, UINT uiID)
{
    CZynBaseTabbedBar::LoadState(lpszProfileName, nIndex, uiID);
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    BYTE* pRead = nullptr;
    UINT nSize = 0;
    if (!registry.Open(GetCustomPagesKey(lpszProfileName, nIndex, uiID)) ||
        !registry.Read(u"ZynOutlookCustomPages", &pRead, &nSize))
        return FALSE;
    std::unique_ptr<BYTE[]> pData(pRead);
    try {
        CMemFile file(pData.get(), nSize);
        CArchive ar(&file, CArchive::load);
        int nCount = 0;
        for (ar >> nCount; nCount > 0; nCount--) {
            int nId = 0;
            CString strTitle;
            ar >> nId >> strTitle;
            // The state is loaded again when full screen ends; the pages are still there then.
            if (CZynOutlookBarPane* pPage = FindCustomPage(nId))
                pPage->LoadState(lpszProfileName, nId, UINT(nId));
            else
                CreateCustomPage(nId, strTitle, lpszProfileName, TRUE);
        }
        // Other versions stored no number here.
        int nVersion = GetWorkspace() ? GetWorkspace()->GetDataVersion() : 0;
        if (nVersion >= 0x60710 && nVersion != 0x70000) {
            int nWanted = -1;
            ar >> nWanted;
            if (m_pTabWnd)
                GetOutlookWnd()->SetWantedPageButtons(nWanted);
        }
    } catch (CException* pException) {
        pException->Delete(); // the pages up to the damage stay
        return FALSE;
    }
    return TRUE;
}
