#include "bars/ZynCaptionButton.h"

#include "core/ZynAccessible.h"
#include "core/ZynCommonTools.h"
#include "core/ZynUILanguageManager.h"
#include "drawing/ZynGlyphImages.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynCaptionButton, CObject)
IMPLEMENT_DYNAMIC(CZynFrameCaptionButton, CZynCaptionButton)
IMPLEMENT_DYNAMIC(CZynPaneScrollButton, CZynCaptionButton)
IMPLEMENT_DYNAMIC(CZynCustomCaptionButton, CZynFrameCaptionButton)

CZynCaptionButton::CZynCaptionButton(UINT nHit, CWnd* pWndParent, int nValue, BOOL bLeft)
    : m_nHit(nHit), m_nValue(nValue), m_pWndParent(pWndParent), m_bLeft(bLeft)
{
    m_nHorzMargin = m_nVertMargin = CZynCommonTools::ScaleByDpi(4, pWndParent);
}

CSize CZynCaptionButton::GetSize(const CWnd* pWndParent) const
{
    if (m_bHidden)
        return CSize(0, 0);
    CZynDpiContextScope scope(pWndParent);
    return CZynVisualManager::GetInstance()->GetBarCaptionPadding() + CZynGlyphImages::GetSize() +
           CSize(2 * m_nHorzMargin, 2 * m_nVertMargin);
}

CRect CZynCaptionButton::GetRect() const
{
    return m_bHidden ? CRect(0, 0, 0, 0) : CRect(m_point, GetSize(m_pWndParent));
}

void CZynCaptionButton::OnDraw(CDC* pDC, BOOL bActive, BOOL bHorz, BOOL bMaximized, BOOL bDisabled)
{
    if (m_bHidden)
        return;
    OnDrawBackground(pDC);
    if (!IsCustom())
        CZynVisualManager::GetInstance()->DrawBarCaptionButton(pDC, this, bActive, bHorz, bMaximized,
                                                               bDisabled || !m_bEnabled);
    OnDrawIcon(pDC);
}

int CZynCaptionButton::GetIconID(BOOL bHorz, BOOL bMaximized) const
{
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    switch (m_nHit) {
    case HitPin:
        if (bHorz)
            return bMaximized ? CZynGlyphImages::Left : CZynGlyphImages::Right;
        if (!bMaximized)
            return CZynGlyphImages::Up;
        [[fallthrough]];
    case HitMenu: return pManager->GetDropArrowGlyph(TRUE);
    case HitMaximizePane: return pManager->GetMaximizeButtonGlyph(!bMaximized);
    case HitClose:
    case HitClosePane: return pManager->GetCloseButtonGlyph();
    case HitBack: return CZynGlyphImages::PaneBack;
    case HitForward: return CZynGlyphImages::PaneForward;
    case HitMaximize: return CZynGlyphImages::Maximize;
    case HitMinimize: return CZynGlyphImages::Restore;
    case HitPages: return CZynGlyphImages::Menu;
    default: return -1;
    }
}

BOOL CZynCaptionButton::GetAccessibleData(CWnd*, CZynAccessibilityData& data) const
{
    data = {};
    GetAccessibleName(data.m_strName);
    GetAccessibleDescription(data.m_strDescription);
    data.m_strDefaultAction = u"Press";
    data.m_nRole = ROLE_SYSTEM_PUSHBUTTON;
    data.m_rect = GetRect();
    if (!m_bEnabled)
        data.m_nState |= STATE_SYSTEM_UNAVAILABLE;
    if (data.m_rect.IsRectEmpty())
        data.m_nState |= STATE_SYSTEM_INVISIBLE;
    if (m_bPushed)
        data.m_nState |= STATE_SYSTEM_PRESSED;
    if (AfxGetSafeHwnd(m_pWndParent))
        m_pWndParent->ClientToScreen(data.m_rect);
    return TRUE;
}

BOOL CZynCaptionButton::GetAccessibleName(CString& strName) const
{
    strName.Empty();
    return FALSE;
}

BOOL CZynCaptionButton::GetAccessibleDescription(CString& strDescription) const
{
    strDescription.Empty();
    return FALSE;
}

namespace
{

// What a button of a frame does at the moment, and its words for it.
struct FrameButtonTexts {
    UINT command; // of the system menu
    UINT nameId;
    LPCWSTR name;
    LPCWSTR description;
};

const FrameButtonTexts* TextsOf(UINT hit, CWnd* frame)
{
    static const FrameButtonTexts restore{SC_RESTORE, 17488, u"Restore", u"Restores the window"};
    static const FrameButtonTexts maximize{SC_MAXIMIZE, 17489, u"Maximize", u"Maximizes the window"};
    static const FrameButtonTexts minimize{SC_MINIMIZE, 17487, u"Minimize", u"Minimizes the window"};
    static const FrameButtonTexts close{SC_CLOSE, 16105, u"Close", u"Closes the window"};
    static const FrameButtonTexts help{SC_CONTEXTHELP, 17490, u"Help", u"Shows help information"};
    switch (hit) {
    case CZynCaptionButton::HitClose: return &close;
    case CZynCaptionButton::HitMaximize: return frame->IsZoomed() ? &restore : &maximize;
    case CZynCaptionButton::HitMinimize: return frame->IsIconic() ? &restore : &minimize;
    case CZynCaptionButton::HitHelp: return &help;
    default: return nullptr;
    }
}

}

BOOL CZynFrameCaptionButton::GetAccessibleName(CString& strName) const
{
    strName.Empty();
    const FrameButtonTexts* pTexts = AfxGetSafeHwnd(m_pWndParent) ? TextsOf(m_nHit, m_pWndParent) : nullptr;
    if (!pTexts)
        return FALSE;
    if (CMenu* pMenu = m_pWndParent->GetSystemMenu(FALSE))
        pMenu->GetMenuString(pTexts->command, strName, MF_BYCOMMAND);
    if (int nTab = strName.Find(u'\t'); nTab >= 0)
        strName = strName.Left(nTab);
    strName.Remove(u'&');
    if (strName.IsEmpty())
        GetUILanguageManager()->LoadString(pTexts->nameId, strName, pTexts->name);
    return TRUE;
}

BOOL CZynFrameCaptionButton::GetAccessibleDescription(CString& strDescription) const
{
    const FrameButtonTexts* pTexts = AfxGetSafeHwnd(m_pWndParent) ? TextsOf(m_nHit, m_pWndParent) : nullptr;
    strDescription = pTexts ? pTexts->description : u"";
    return pTexts != nullptr;
}

void CZynPaneScrollButton::OnDraw(CDC* pDC, BOOL, BOOL, BOOL, BOOL)
{
    if (!GetRect().IsRectEmpty())
        CZynVisualManager::GetInstance()->DrawSmallCaptionButton(pDC, this);
}

int CZynPaneScrollButton::GetIconID(BOOL, BOOL) const
{
    switch (m_nHit) {
    case HitScrollUp: return CZynGlyphImages::LargeUp;
    case HitScrollDown: return CZynGlyphImages::LargeDown;
    case HitScrollLeft: return CZynGlyphImages::LargeLeft;
    case HitScrollRight: return CZynGlyphImages::LargeRight;
    default: return -1;
    }
}

CZynCustomCaptionButton::CZynCustomCaptionButton(int nIndex, CWnd* pWndParent, UINT nStringId, HICON hIcon,
                                                 BOOL bOwnsIcon)
    : CZynFrameCaptionButton(HitCustom + nIndex, pWndParent), m_nStringId(nStringId), m_hIcon(hIcon),
      m_bOwnsIcon(bOwnsIcon)
{
}

CZynCustomCaptionButton::~CZynCustomCaptionButton()
{
    if (m_bOwnsIcon && m_hIcon)
        DestroyIcon(m_hIcon);
}

void CZynCustomCaptionButton::OnDrawIcon(CDC* pDC)
{
    CRect rect = GetRect();
    rect.DeflateRect(6, 6);
    if (m_hIcon)
        CZynCommonTools::DrawIconAligned(pDC, m_hIcon, rect, CZynCommonTools::AlignCenter, CZynCommonTools::AlignCenter,
                                         m_pWndParent, !m_bEnabled);
}

BOOL CZynCustomCaptionButton::GetAccessibleName(CString& strName) const
{
    strName = CZynCommonTools::LoadTooltipText(m_nStringId);
    return !strName.IsEmpty();
}

BOOL CZynCustomCaptionButton::GetAccessibleDescription(CString& strDescription) const
{
    strDescription.Empty();
    if (m_nStringId && strDescription.LoadString(m_nStringId))
        if (int nEnd = strDescription.Find(u'\n'); nEnd >= 0)
            strDescription = strDescription.Left(nEnd);
    return !strDescription.IsEmpty();
}
