#include "editor/ZynIntelliSenseWnd.h"

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "editor/ZynEditCtrl.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr int VisibleItems = 10;
constexpr int ImageLeft = 2, TextLeft = 2, ItemLeft = 3, ItemRight = 6; // at 96 DPI

bool StartsWith(const CString& strText, const CString& strStart)
{
    return strText.Left(strStart.GetLength()).CompareNoCase(strStart) == 0;
}

}

// --- The list

IMPLEMENT_DYNCREATE(CZynBaseIntelliSenseLB, CListBox)

BEGIN_MESSAGE_MAP(CZynBaseIntelliSenseLB, CListBox)
ON_WM_DESTROY()
ON_WM_KEYDOWN()
ON_WM_SYSKEYDOWN()
ON_CONTROL_REFLECT(LBN_DBLCLK, &CZynBaseIntelliSenseLB::OnDoubleClicked)
ON_CONTROL_REFLECT(LBN_KILLFOCUS, &CZynBaseIntelliSenseLB::OnFocusLost)
END_MESSAGE_MAP()

void CZynBaseIntelliSenseLB::AddEntries(CObList& entries)
{
    std::vector<CZynIntelliSenseEntry*> sorted;
    while (!entries.IsEmpty()) {
        CObject* pObject = entries.RemoveHead();
        if (auto* pEntry = dynamic_cast<CZynIntelliSenseEntry*>(pObject))
            sorted.push_back(pEntry);
        else
            delete pObject;
    }
    if (Sorts())
        std::stable_sort(sorted.begin(), sorted.end(), [](const auto* pFirst, const auto* pSecond) {
            return pFirst->m_strName < pSecond->m_strName;
        });
    for (CZynIntelliSenseEntry* pEntry : sorted) {
        const int nIndex = InsertString(-1, reinterpret_cast<LPCTSTR>(pEntry)); // the list keeps no texts
        if (nIndex < 0)
            delete pEntry;
        else
            SetItemDataPtr(nIndex, pEntry);
    }
    SetItemHeight(0, UINT(GetMaxItemSize().cy));
}

CZynIntelliSenseEntry* CZynBaseIntelliSenseLB::GetEntry(int nIndex) const
{
    return nIndex >= 0 && nIndex < GetCount() ? static_cast<CZynIntelliSenseEntry*>(GetItemDataPtr(nIndex)) : nullptr;
}

CSize CZynBaseIntelliSenseLB::GetImageSize() const
{
    IMAGEINFO info{};
    if (!m_pImages || m_pImages->GetImageCount() == 0 || !m_pImages->GetImageInfo(0, &info))
        return CSize(0, 0);
    return CRect(info.rcImage).Size();
}

CSize CZynBaseIntelliSenseLB::GetTextSize(const CZynIntelliSenseEntry* pEntry) const
{
    CClientDC dc(const_cast<CZynBaseIntelliSenseLB*>(this));
    CFont* pOldFont = dc.SelectObject(m_pFont);
    const CSize size = dc.GetTextExtent(pEntry->m_strName);
    dc.SelectObject(pOldFont);
    return size;
}

CSize CZynBaseIntelliSenseLB::GetMaxItemSize() const
{
    const CSize image = GetImageSize();
    CSize size(0, image.cy);
    for (int n = 0; n < GetCount(); ++n) {
        const CSize text = GetTextSize(GetEntry(n));
        size.cx = std::max(size.cx, text.cx);
        size.cy = std::max(size.cy, text.cy);
    }
    size.cx += image.cx + CZynCommonTools::ScaleByDpi(ImageLeft + TextLeft + ItemLeft + ItemRight + 2, this);
    size.cy += CZynCommonTools::ScaleByDpi(4, this);
    return size;
}

void CZynBaseIntelliSenseLB::MeasureItem(LPMEASUREITEMSTRUCT lpMeasureItemStruct)
{
    lpMeasureItemStruct->itemHeight = UINT(CZynCommonTools::ScaleByDpi(18, this)); // until there are entries
}

void CZynBaseIntelliSenseLB::DrawItem(LPDRAWITEMSTRUCT lpDrawItemStruct)
{
    const CZynIntelliSenseEntry* pEntry = GetEntry(int(lpDrawItemStruct->itemID));
    if (!pEntry)
        return;
    CZynVisualManager* pTheme = CZynVisualManager::GetInstance();
    CDC* pDC = CDC::FromHandle(lpDrawItemStruct->hDC);
    CRect rect = lpDrawItemStruct->rcItem;
    const BOOL bSelected = (lpDrawItemStruct->itemState & ODS_SELECTED) != 0;
    pDC->FillSolidRect(&rect, pTheme->GetListItemBackColor(this, FALSE));

    rect.left += CZynCommonTools::ScaleByDpi(ImageLeft, this);
    const CSize image = GetImageSize();
    if (m_pImages && pEntry->m_nImage >= 0)
        m_pImages->Draw(pDC, pEntry->m_nImage, CPoint(rect.left, rect.top + (rect.Height() - image.cy) / 2),
                        ILD_TRANSPARENT);
    rect.left += image.cx;
    rect.DeflateRect(2, 1);
    if (bSelected)
        pDC->FillSolidRect(&rect, pTheme->GetListItemBackColor(this, TRUE));
    else if (int(lpDrawItemStruct->itemID) == GetCaretIndex())
        pDC->Draw3dRect(&rect, pTheme->GetListItemBackColor(this, TRUE), pTheme->GetListItemBackColor(this, TRUE));
    rect.left += CZynCommonTools::ScaleByDpi(TextLeft, this);
    CFont* pOldFont = pDC->SelectObject(m_pFont);
    const COLORREF clrOld = pDC->SetTextColor(pTheme->GetListItemTextColor(this, bSelected));
    const int nOldMode = pDC->SetBkMode(TRANSPARENT);
    pDC->DrawText(pEntry->m_strName, &rect, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
    pDC->SetBkMode(nOldMode);
    pDC->SetTextColor(clrOld);
    pDC->SelectObject(pOldFont);
}

void CZynBaseIntelliSenseLB::OnDestroy()
{
    for (int n = 0; n < GetCount(); ++n) {
        delete GetEntry(n);
        SetItemDataPtr(n, nullptr);
    }
    CListBox::OnDestroy();
}

void CZynBaseIntelliSenseLB::Close()
{
    GetParent()->PostMessage(WM_CLOSE);
}

void CZynBaseIntelliSenseLB::Accept()
{
    if (GetCurSel() < 0)
        SetCurSel(0);
    InsertSelection();
    Close();
}

BOOL CZynBaseIntelliSenseLB::PreTranslateMessage(MSG* pMsg)
{
    if (pMsg->message == WM_SYSKEYUP && pMsg->wParam == VK_MENU)
        return TRUE;
    if (pMsg->message == WM_KEYDOWN) {
        const auto isHeld = [](int nKey) { return ::GetKeyState(nKey) < 0; };
        const bool bModifier = pMsg->wParam == VK_SHIFT || pMsg->wParam == VK_CONTROL || pMsg->wParam == VK_MENU;
        // Shift with a letter only makes it a capital.
        const bool bLetter = pMsg->wParam >= '0' && pMsg->wParam <= 'Z';
        if (!bModifier && ((m_bCloseOnCtrl && isHeld(VK_CONTROL)) ||
                           (m_bCloseOnShift && isHeld(VK_SHIFT) && !bLetter && pMsg->wParam < VK_OEM_1) ||
                           (m_bCloseOnAlt && isHeld(VK_MENU)))) {
            Close();
            return TRUE;
        }
        // Keys that dialogs and frames would take for themselves.
        if (pMsg->wParam == VK_TAB || pMsg->wParam == VK_RETURN || pMsg->wParam == VK_ESCAPE) {
            SendMessage(WM_KEYDOWN, pMsg->wParam, pMsg->lParam);
            return TRUE;
        }
    }
    return CListBox::PreTranslateMessage(pMsg);
}

void CZynBaseIntelliSenseLB::OnKeyDown(UINT nChar, UINT nRepCnt, UINT nFlags)
{
    if (nChar == VK_ESCAPE) {
        Close();
    } else if (nChar == VK_TAB || ((nChar == VK_RETURN || nChar == VK_SPACE) && GetCurSel() >= 0)) {
        Accept();
    } else if (nChar == VK_RETURN || nChar == VK_SPACE) {
        m_pEditCtrl->SendMessage(WM_KEYDOWN, nChar, 1);
        Close();
    } else if (!OnKey(nChar)) {
        CListBox::OnKeyDown(nChar, nRepCnt, nFlags);
    }
}

void CZynBaseIntelliSenseLB::OnSysKeyDown(UINT nChar, UINT nRepCnt, UINT nFlags)
{
    if (nChar == VK_MENU)
        Close();
    CListBox::OnSysKeyDown(nChar, nRepCnt, nFlags);
}

void CZynBaseIntelliSenseLB::OnDoubleClicked()
{
    if (GetCurSel() >= 0)
        Accept();
}

void CZynBaseIntelliSenseLB::OnFocusLost()
{
    Close();
}

// --- Words

IMPLEMENT_DYNCREATE(CZynIntelliSenseLB, CZynBaseIntelliSenseLB)

BEGIN_MESSAGE_MAP(CZynIntelliSenseLB, CZynBaseIntelliSenseLB)
ON_WM_CREATE()
ON_WM_CHAR()
END_MESSAGE_MAP()

int CZynIntelliSenseLB::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CZynBaseIntelliSenseLB::OnCreate(lpCreateStruct) == -1)
        return -1;
    const int nCaret = m_pEditCtrl->GetCaretOffset();
    m_nStart = nCaret;
    while (m_nStart > 0 && !m_pEditCtrl->IsWordDelimiter(m_pEditCtrl->m_text[m_nStart - 1]))
        --m_nStart;
    m_nLine = m_pEditCtrl->OffsetToLine(nCaret);
    return 0;
}

int CZynIntelliSenseLB::GetWordEnd() const
{
    int nEnd = std::min(m_nStart, m_pEditCtrl->GetLength());
    while (nEnd < m_pEditCtrl->GetLength() && !m_pEditCtrl->IsWordDelimiter(m_pEditCtrl->m_text[nEnd]))
        ++nEnd;
    return nEnd;
}

BOOL CZynIntelliSenseLB::HasLeftWord() const
{
    const int nCaret = m_pEditCtrl->GetCaretOffset();
    return nCaret < m_nStart || nCaret > GetWordEnd() || m_pEditCtrl->OffsetToLine(nCaret) != m_nLine;
}

void CZynIntelliSenseLB::SyncSelection()
{
    const CString strTyped = m_pEditCtrl->GetRange(m_nStart, GetWordEnd());
    SetCurSel(-1);
    // The longest start that any item has; the whole word selects it, less of it only goes there.
    for (int nLength = strTyped.GetLength(); nLength > 0; --nLength) {
        const CString strStart = strTyped.Left(nLength);
        for (int n = 0; n < GetCount(); ++n) {
            if (!StartsWith(GetEntry(n)->m_strName, strStart))
                continue;
            if (nLength == strTyped.GetLength())
                SetCurSel(n);
            else
                SetCaretIndex(n);
            return;
        }
    }
    SetCaretIndex(0);
}

void CZynIntelliSenseLB::InsertSelection()
{
    const int nIndex = GetCurSel();
    if (CZynIntelliSenseEntry* pEntry = GetEntry(nIndex))
        m_pEditCtrl->InsertIntelliSenseText(nIndex, pEntry, pEntry->m_strName, m_nStart, GetWordEnd(),
                                            m_pEditCtrl->GetCaretOffset());
}

BOOL CZynIntelliSenseLB::OnKey(UINT nChar)
{
    if (nChar == VK_DELETE && GetCurSel() < 0) {
        m_pEditCtrl->SendMessage(WM_KEYDOWN, nChar, 1);
        Close();
        return TRUE;
    }
    if (nChar != VK_BACK && nChar != VK_LEFT && nChar != VK_RIGHT)
        return FALSE;
    m_pEditCtrl->SendMessage(WM_KEYDOWN, nChar, 1);
    if (HasLeftWord())
        Close();
    else
        SyncSelection();
    return TRUE;
}

void CZynIntelliSenseLB::OnChar(UINT nChar, UINT, UINT)
{
    if (nChar < u' ' || (nChar == u' ' && GetCurSel() >= 0))
        return;
    const HWND hWnd = m_hWnd;
    m_pEditCtrl->SendMessage(WM_CHAR, nChar, 1);
    if (!::IsWindow(hWnd))
        return;
    if (HasLeftWord())
        Close();
    else
        SyncSelection();
}

// --- Symbols

IMPLEMENT_DYNCREATE(CZynSymImagesLB, CZynBaseIntelliSenseLB)

BEGIN_MESSAGE_MAP(CZynSymImagesLB, CZynBaseIntelliSenseLB)
ON_WM_CHAR()
END_MESSAGE_MAP()

BOOL CZynSymImagesLB::OnKey(UINT)
{
    return FALSE;
}

void CZynSymImagesLB::OnChar(UINT nChar, UINT, UINT)
{
    const int nCount = GetCount(), nCurrent = std::max(GetCurSel(), -1);
    for (int n = 1; n <= nCount; ++n) {
        const int nIndex = (nCurrent + n) % nCount;
        if (GetEntry(nIndex)->m_ch != char16_t(nChar))
            continue;
        SetCurSel(nIndex);
        return;
    }
}

void CZynSymImagesLB::InsertSelection()
{
    const int nIndex = GetCurSel();
    CZynIntelliSenseEntry* pEntry = GetEntry(nIndex);
    if (!pEntry)
        return;
    const int nCaret = m_pEditCtrl->GetCaretOffset();
    m_pEditCtrl->InsertIntelliSenseText(nIndex, pEntry, pEntry->m_ch ? CString(pEntry->m_ch) : pEntry->m_strText,
                                        nCaret, nCaret, nCaret);
}

// --- The window

IMPLEMENT_DYNCREATE(CZynIntelliSenseWnd, CMiniFrameWnd)

BEGIN_MESSAGE_MAP(CZynIntelliSenseWnd, CMiniFrameWnd)
ON_WM_DESTROY()
ON_WM_SETFOCUS()
ON_WM_NCHITTEST()
ON_WM_NCCALCSIZE()
ON_WM_NCPAINT()
END_MESSAGE_MAP()

CZynIntelliSenseWnd::~CZynIntelliSenseWnd()
{
    delete m_pList;
}

BOOL CZynIntelliSenseWnd::Create(CObList& entries, DWORD dwStyle, int x, int y, CZynEditCtrl* pEditCtrl,
                                 CImageList* pImages, CFont* pFont, CRuntimeClass* pListClass)
{
    m_pEditCtrl = pEditCtrl;
    if (!AfxGetSafeHwnd(pEditCtrl) ||
        !CMiniFrameWnd::Create(nullptr, nullptr, dwStyle & ~DWORD(WS_VISIBLE | MFS_4THICKFRAME),
                               CRect(x, y, x + 100, y + 100), pEditCtrl))
        return FALSE;
    LOGFONT lf{};
    if (!pFont)
        pFont = CZynCommonTools::GetRegularFont(pEditCtrl);
    if (pFont && pFont->GetLogFont(&lf))
        m_font.CreateFontIndirect(&lf);

    m_pList = static_cast<CZynBaseIntelliSenseLB*>(
        (pListClass ? pListClass : RUNTIME_CLASS(CZynIntelliSenseLB))->CreateObject());
    m_pList->m_pEditCtrl = pEditCtrl;
    m_pList->m_pImages = pImages;
    m_pList->m_pFont = &m_font;
    if (!m_pList->Create(WS_CHILD | WS_VISIBLE | WS_VSCROLL | LBS_OWNERDRAWFIXED | LBS_NOTIFY | LBS_NOINTEGRALHEIGHT,
                         CRect(0, 0, 0, 0), this, 1))
        return FALSE;
    m_pList->AddEntries(entries);
    Place(x, y);
    return TRUE;
}

void CZynIntelliSenseWnd::Place(int x, int y)
{
    CSize size = m_pList->GetMaxItemSize();
    size.cy *= std::min(m_pList->GetCount(), VisibleItems);
    if (m_pList->GetCount() > VisibleItems)
        size.cx += CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL);
    m_pList->SetWindowPos(nullptr, 0, 0, size.cx, size.cy, SWP_NOZORDER | SWP_NOACTIVATE);

    // The names begin below the caret.
    CRect rect(CPoint(x, y + m_pEditCtrl->m_nLineHeight), CSize(size.cx + 2, size.cy + 2));
    rect.OffsetRect(-(CZynCommonTools::ScaleByDpi(ImageLeft + TextLeft, this) + m_pList->GetImageSize().cx + 3), 0);
    const CRect rectScreen = CZynCommonTools::GetMonitorRectFromPoint(CPoint(x, y));
    if (rect.bottom > rectScreen.bottom)
        rect.OffsetRect(0, y - rect.bottom);
    if (rect.right > rectScreen.right)
        rect.OffsetRect(x - rect.right, 0);
    SystemInfo().SetWindowCornerType(m_hWnd, SystemInfo().IsHighContrastMode() ? 1 : 3);
    SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOZORDER | SWP_FRAMECHANGED);
}

void CZynIntelliSenseWnd::OnDestroy()
{
    if (m_pEditCtrl && ::IsWindow(m_pEditCtrl->GetSafeHwnd()) && ::GetFocus() == m_pList->GetSafeHwnd())
        m_pEditCtrl->SetFocus();
    CMiniFrameWnd::OnDestroy();
}

void CZynIntelliSenseWnd::PostNcDestroy()
{
    if (m_pEditCtrl && m_pEditCtrl->m_pIntelliSenseWnd == this)
        m_pEditCtrl->m_pIntelliSenseWnd = nullptr;
    CMiniFrameWnd::PostNcDestroy();
}

void CZynIntelliSenseWnd::OnSetFocus(CWnd*)
{
    if (m_pList->GetSafeHwnd())
        m_pList->SetFocus();
}

LRESULT CZynIntelliSenseWnd::OnNcHitTest(CPoint)
{
    return HTCLIENT;
}

void CZynIntelliSenseWnd::OnNcCalcSize(BOOL, NCCALCSIZE_PARAMS* lpncsp)
{
    ::InflateRect(&lpncsp->rgrc[0], -1, -1);
}

void CZynIntelliSenseWnd::OnNcPaint()
{
    CZynVisualManager::GetInstance()->DrawControlNcBorder(this);
}
