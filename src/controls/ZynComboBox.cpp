#include "controls/ZynComboBox.h"

#include <algorithm>

#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarComboBoxButton.h"
#include "controls/ZynListBox.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "theme/ZynVisualManager.h"

namespace
{

// Posted to itself
constexpr UINT RedrawLater = 0x7E9;
constexpr UINT RestoreTextLater = 0x7EA;
enum RedrawMode : WPARAM { RedrawOutside, RedrawAll, RedrawList };

constexpr int CenteredText = 6;

int Scale(int nValue, const CWnd* pWnd)
{
    return CZynCommonTools::ScaleByDpi(nValue, pWnd);
}

}

IMPLEMENT_DYNCREATE(CZynComboBox, CComboBox)

BEGIN_MESSAGE_MAP(CZynComboBox, CComboBox)
ON_WM_CREATE()
ON_WM_PAINT()
ON_WM_NCPAINT()
ON_WM_ERASEBKGND()
ON_WM_SETFOCUS()
ON_WM_KILLFOCUS()
ON_WM_MOUSEMOVE()
ON_WM_LBUTTONDOWN()
ON_WM_CANCELMODE()
ON_WM_KEYDOWN()
ON_CONTROL_REFLECT_EX(CBN_DROPDOWN, &CZynComboBox::OnDropDown)
ON_CONTROL_REFLECT_EX(CBN_CLOSEUP, &CZynComboBox::OnCloseUp)
ON_CONTROL_REFLECT_EX(CBN_SELENDCANCEL, &CZynComboBox::OnSelEndCancel)
ON_CONTROL_REFLECT_EX(CBN_EDITUPDATE, &CZynComboBox::OnEditUpdate)
ON_CONTROL_REFLECT_EX(CBN_SELCHANGE, &CZynComboBox::OnSelChange)
ON_MESSAGE(WM_PRINTCLIENT, &CZynComboBox::OnPrintClient)
ON_MESSAGE(CB_ADDSTRING, &CZynComboBox::OnAddItem)
ON_MESSAGE(CB_INSERTSTRING, &CZynComboBox::OnAddItem)
ON_MESSAGE(CB_DELETESTRING, &CZynComboBox::OnDeleteString)
ON_MESSAGE(CB_RESETCONTENT, &CZynComboBox::OnResetContent)
ON_MESSAGE(CB_SELECTSTRING, &CZynComboBox::OnSelectString)
ON_MESSAGE(CB_SETCUEBANNER, &CZynComboBox::OnSetCueBanner)
ON_MESSAGE(CB_GETCUEBANNER, &CZynComboBox::OnGetCueBanner)
ON_MESSAGE(WM_SETTEXT, &CZynComboBox::OnSetText)
ON_MESSAGE(WM_SETFONT, &CZynComboBox::OnSetFont)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynComboBox::OnDpiChanged)
ON_MESSAGE(RedrawLater, &CZynComboBox::OnPostedRedraw)
ON_MESSAGE(RestoreTextLater, &CZynComboBox::OnPostedText)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLVMMODE, &CZynComboBox::OnSetControlVisualManagerMode)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLAERO, &CZynComboBox::OnSetControlAero)
ON_REGISTERED_MESSAGE(ZYLM_ENABLECONTROLTRANSLATION, &CZynComboBox::OnEnableTranslation)
ON_REGISTERED_MESSAGE(ZYLM_AFTER_CHANGE_UI_LANGUAGE, &CZynComboBox::OnAfterChangeLanguage)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynComboBox::OnChangeVisualManager)
ON_REGISTERED_MESSAGE(ZYLM_ROUNDED_CORNERS_ALLOWED, &CZynComboBox::OnRoundedCornersAllowed)
ON_REGISTERED_MESSAGE(ZYLM_IS_CONTROL_ACTIVE, &CZynComboBox::OnIsControlActive)
END_MESSAGE_MAP()

CZynComboBox::CZynComboBox() : m_bVisualManagerStyle(SystemInfo().m_bControlsVisualManagerStyle) {}

CZynComboBox::~CZynComboBox() = default;

// --- Its parts

int CZynComboBox::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CComboBox::OnCreate(lpCreateStruct) == -1)
        return -1;
    Initialize();
    return 0;
}

void CZynComboBox::PreSubclassWindow()
{
    CComboBox::PreSubclassWindow();
    // A window under creation has no parts yet; OnCreate comes for it.
    COMBOBOXINFO info = {};
    info.cbSize = sizeof(info);
    if (SystemInfo().GetComboBoxInfo(m_hWnd, &info) && info.hwndList)
        Initialize();
}

void CZynComboBox::Initialize()
{
    if (CZynSystemInfo::IsPerMonitorDpiAwareV2() && GetKind() != CBS_SIMPLE)
        ModifyStyle(CBS_NOINTEGRALHEIGHT, 0);
    SubclassEdit();
    if (!m_strCueBanner.IsEmpty())
        m_wndEdit.SetPrompt(m_strCueBanner, m_clrCueBanner, FALSE);
    SubclassList();
    if (GetExStyle() & (WS_EX_RIGHT | WS_EX_LEFTSCROLLBAR))
        PostMessage(RedrawLater, RedrawAll);
    m_nInitialDroppedWidth = GetDroppedWidth();
}

void CZynComboBox::SubclassEdit()
{
    const BOOL bNeeded = m_bVisualManagerStyle || m_bOnGlass || HasPrompt() || m_bCheckMode;
    if (!GetSafeHwnd() || !bNeeded || GetKind() == CBS_DROPDOWNLIST)
        return;
    if (!m_wndEdit.GetSafeHwnd()) {
        for (HWND hwnd = ::GetWindow(m_hWnd, GW_CHILD); hwnd; hwnd = ::GetWindow(hwnd, GW_HWNDNEXT)) {
            if (!CZynCommonTools::IsWindowClass(CWnd::FromHandle(hwnd), u"Edit") || CWnd::FromHandlePermanent(hwnd))
                continue;
            m_wndEdit.SubclassWindow(hwnd);
            break;
        }
        if (!m_wndEdit.GetSafeHwnd())
            return;
    }
    m_wndEdit.m_bOnGlass = m_bOnGlass;
    m_wndEdit.m_bVisualManagerStyle = m_bVisualManagerStyle;
    m_wndEdit.SetVerticalAlignment(CenteredText);
}

void CZynComboBox::SubclassList()
{
    if (!GetSafeHwnd())
        return;
    UpdateMetrics();
    if ((!OwnsDropDownList() && !m_bCheckMode) || m_wndList.GetSafeHwnd())
        return;
    COMBOBOXINFO info = {};
    info.cbSize = sizeof(info);
    if (!SystemInfo().GetComboBoxInfo(m_hWnd, &info) || !info.hwndList || CWnd::FromHandlePermanent(info.hwndList))
        return;
    m_wndList.m_pCombo = this;
    m_wndList.SubclassWindow(info.hwndList);
    UpdateItemHeight();
    if (GetKind() == CBS_SIMPLE)
        PostMessage(RedrawLater, RedrawOutside);
}

BOOL CZynComboBox::OwnsDropDownList()
{
    const CZynSystemInfo& info = SystemInfo();
    if (info.m_bNoComboLists && !(info.m_dwThemedScrollBarKinds & ZYN_SCROLLBARS_COMBOBOX))
        return FALSE;
    return m_bVisualManagerStyle || m_bCheckMode;
}

BOOL CZynComboBox::IsThemedDropDown()
{
    const int nMode = m_nThemedDropDown == AsLibrary ? m_nThemedDropDownDefault : m_nThemedDropDown;
    return nMode == AsLibrary ? CZynVisualManager::GetInstance()->UseThemedComboDropDown(this) : nMode == On;
}

BOOL CZynComboBox::IsAutoDroppedWidth() const
{
    return m_nAutoDroppedWidth == AsLibrary ? m_bAutoDroppedWidthDefault : m_nAutoDroppedWidth == On;
}

// --- Sizes

CFont* CZynComboBox::GetFaceFont() const
{
    CFont* pFont = GetFont();
    return pFont ? pFont : CZynCommonTools::GetRegularFont(this);
}

CSize CZynComboBox::GetImageSize()
{
    return m_hImageList || m_Images.GetCount() > 0 ? m_sizeImage : CSize(0, 0);
}

int CZynComboBox::GetItemHeight()
{
    const BOOL bOnToolBar = GetSafeHwnd() && GetParent() && GetParent()->IsKindOf(RUNTIME_CLASS(CZynToolBar));
    return m_nItemHeight - (bOnToolBar ? Scale(1, this) : 0);
}

void CZynComboBox::UpdateMetrics()
{
    const CZynDpiContextScope scope(this);
    m_nTextMargin = Scale(2, this);
    CFont* pFont = GetFont();
    if (pFont && pFont->GetSafeHandle() != CZynCommonTools::GetRegularFont(this)->GetSafeHandle()) {
        CClientDC dc(this);
        CFont* pOldFont = dc.SelectObject(pFont);
        TEXTMETRIC metrics;
        dc.GetTextMetrics(&metrics);
        dc.SelectObject(pOldFont);
        m_nItemHeight = metrics.tmHeight + Scale(4, this);
    } else {
        m_nItemHeight = CZynCommonTools::GetTextHeight(this);
    }
    if (const CSize size = GetImageSize(); size.cy > 0)
        m_nItemHeight = std::max(m_nItemHeight, int(size.cy) + 2 * m_nImageMargin);
    if (m_bCheckMode)
        m_nItemHeight = std::max(m_nItemHeight, int(CZynVisualManager::GetInstance()->GetCheckBoxSize().cy));
    m_nItemHeight += 2 * m_nItemMargin;
}

void CZynComboBox::UpdateItemHeight()
{
    if (!GetSafeHwnd() || (GetStyle() & (CBS_OWNERDRAWFIXED | CBS_OWNERDRAWVARIABLE)) != CBS_OWNERDRAWFIXED)
        return;
    const CZynValueScope measuring(m_bMeasuring, TRUE);
    MEASUREITEMSTRUCT measure = {};
    measure.CtlType = ODT_COMBOBOX;
    measure.CtlID = UINT(GetDlgCtrlID());
    MeasureItem(&measure);
    const int nHeight = std::max(int(measure.itemHeight), GetItemHeight());
    if (m_wndList.GetSafeHwnd())
        m_wndList.SetItemHeight(-1, UINT(nHeight));
    else
        SetItemHeight(0, UINT(nHeight));
    if (!GetParent() || !GetParent()->IsKindOf(RUNTIME_CLASS(CZynToolBar)))
        SetItemHeight(-1, UINT(nHeight));
}

void CZynComboBox::AdjustDroppedWidth()
{
    int nWidth = GetMaxItemWidth() + 2 * Scale(2, this) + (IsThemedDropDown() ? Scale(6, this) : 0);
    nWidth = std::min(nWidth, CZynCommonTools::GetMonitorRectFromWindow(this).Width());
    CRect rect;
    GetWindowRect(rect);
    if (rect.Width() < nWidth)
        SetDroppedWidth(UINT(nWidth));
}

int CZynComboBox::GetMaxItemWidth()
{
    if (m_nWidestItem != -1)
        return m_nWidestItem;
    int nWidest = 0;
    CClientDC dc(this);
    CFont* pOldFont = dc.SelectObject(GetFaceFont());
    for (int i = 0; i < GetCount(); ++i)
        nWidest = std::max(nWidest, int(MeasureItemWidth(&dc, i).cx));
    dc.SelectObject(pOldFont);
    if (nWidest > 0)
        nWidest += 2 * CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXEDGE) +
                   CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL);
    return m_nWidestItem = nWidest;
}

void CZynComboBox::ResetWidest()
{
    m_nWidestItem = GetCount() < MeasuredItems ? -1 : 0;
}

// --- What items have besides their text

CZynComboBox::ItemRecord* CZynComboBox::EnsureItemRecord(int nIndex)
{
    if (nIndex < 0)
        return nullptr;
    if (size_t(nIndex) >= m_arRecords.size())
        m_arRecords.resize(size_t(nIndex) + 1);
    auto& pRecord = m_arRecords[size_t(nIndex)];
    if (!pRecord)
        pRecord = std::make_unique<ItemRecord>();
    return pRecord.get();
}

void CZynComboBox::DeleteItemRecords()
{
    m_arRecords.clear();
    m_nWidestItem = -1;
}

int CZynComboBox::GetItemImage(int nIndex) const
{
    return nIndex >= 0 && size_t(nIndex) < m_arRecords.size() && m_arRecords[size_t(nIndex)]
               ? m_arRecords[size_t(nIndex)]->m_nImage
               : -1;
}

void CZynComboBox::SetItemImage(int nIndex, int nImage)
{
    if (auto* pRecord = EnsureItemRecord(nIndex))
        pRecord->m_nImage = nImage;
}

int CZynComboBox::GetItemIndent(int nIndex) const
{
    if (nIndex < 0 || size_t(nIndex) >= m_arRecords.size())
        return -1;
    return m_arRecords[size_t(nIndex)] ? m_arRecords[size_t(nIndex)]->m_nIndent : 0;
}

void CZynComboBox::SetItemIndent(int nIndex, int nIndent)
{
    if (auto* pRecord = EnsureItemRecord(nIndex))
        pRecord->m_nIndent = nIndent;
    m_nWidestItem = -1;
}

BOOL CZynComboBox::HasItemSeparator(int nIndex) const
{
    return nIndex >= 0 && size_t(nIndex) < m_arRecords.size() && m_arRecords[size_t(nIndex)] &&
           m_arRecords[size_t(nIndex)]->m_bSeparator;
}

void CZynComboBox::SetItemSeparator(int nIndex, BOOL bSeparator)
{
    if (auto* pRecord = EnsureItemRecord(nIndex))
        pRecord->m_bSeparator = bSeparator;
}

LRESULT CZynComboBox::OnAddItem(WPARAM, LPARAM)
{
    const LRESULT nIndex = Default();
    if (nIndex >= 0 && size_t(nIndex) < m_arRecords.size())
        m_arRecords.emplace(m_arRecords.begin() + nIndex);
    ResetWidest();
    return nIndex;
}

LRESULT CZynComboBox::OnDeleteString(WPARAM wParam, LPARAM)
{
    const LRESULT lResult = Default();
    if (lResult != CB_ERR && wParam < m_arRecords.size())
        m_arRecords.erase(m_arRecords.begin() + INT_PTR(wParam));
    ResetWidest();
    return lResult;
}

LRESULT CZynComboBox::OnResetContent(WPARAM, LPARAM)
{
    const LRESULT lResult = Default();
    DeleteItemRecords();
    return lResult;
}

BOOL CZynComboBox::TranslateItemText(int nIndex, CString& strText)
{
    if (!m_bTranslate || (GetStyle() & CBS_SORT))
        return FALSE;
    struct {
        int nControl;
        CZynComboBox* pCombo;
        int nItem;
    } context{GetDlgCtrlID(), this, nIndex};
    return GetUILanguageManager()->TranslateString(strText, CZynUILanguageManager::ControlValue, &context);
}

// --- Prompts

void CZynComboBox::SetCueBanner(const CString& strText, COLORREF clr, BOOL bRedraw)
{
    const BOOL bChanged = m_strCueBanner != strText || m_clrCueBanner != clr;
    m_strCueBanner = strText;
    m_clrCueBanner = clr;
    SubclassEdit();
    m_wndEdit.SetPrompt(strText, clr, bRedraw);
    if (bRedraw && bChanged)
        RedrawFrame(0);
}

void CZynComboBox::SetSecondPrompt(const CString& strText, COLORREF clr, BOOL bRedraw)
{
    const BOOL bChanged = m_strSecondPrompt != strText || m_clrSecondPrompt != clr;
    m_strSecondPrompt = strText;
    m_clrSecondPrompt = clr;
    SubclassEdit();
    m_wndEdit.SetErrorMessage(strText, clr, bRedraw);
    if (bRedraw && bChanged)
        RedrawFrame(0);
}

void CZynComboBox::RemoveSecondPrompt()
{
    if (!m_strSecondPrompt.IsEmpty())
        SetSecondPrompt(CString());
}

BOOL CZynComboBox::IsTextEmpty()
{
    CString strText;
    if (m_bCheckMode)
        GetCheckedText(strText);
    else
        GetWindowText(strText);
    return strText.IsEmpty();
}

BOOL CZynComboBox::DrawsPrompt()
{
    return HasPrompt() && !m_wndEdit.GetSafeHwnd() && (!m_strSecondPrompt.IsEmpty() || IsTextEmpty());
}

LRESULT CZynComboBox::OnSetCueBanner(WPARAM, LPARAM lParam)
{
    SetCueBanner(LPCTSTR(lParam));
    return TRUE;
}

LRESULT CZynComboBox::OnGetCueBanner(WPARAM wParam, LPARAM lParam)
{
    return wParam && CZynCommonTools::CopyStringToBuffer(m_strCueBanner, LPWSTR(wParam), int(lParam)) > 0;
}

// --- Selection

LRESULT CZynComboBox::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_MOUSEWHEEL && m_bCheckMode && m_wndEdit.GetSafeHwnd())
        return 0;
    if (message != CB_SETCURSEL || !m_bVisualManagerStyle)
        return CComboBox::WindowProc(message, wParam, lParam);
    if (SystemInfo().m_bSkipEqualSelection && GetCurSel() == int(wParam))
        return LRESULT(int(wParam));
    const LRESULT lResult = CComboBox::WindowProc(message, wParam, lParam);
    RedrawFrame();
    return lResult;
}

LRESULT CZynComboBox::OnSelectString(WPARAM, LPARAM)
{
    const LRESULT lResult = Default();
    if (lResult != CB_ERR && GetKind() == CBS_DROPDOWNLIST)
        RedrawFrame();
    return lResult;
}

int CZynComboBox::FindAutoCompleteItem(const CString& strPrefix, CString& strText)
{
    const int nIndex = strPrefix.IsEmpty() ? -1 : FindString(-1, strPrefix);
    strText.Empty();
    if (nIndex >= 0) {
        GetLBText(nIndex, strText);
        if (!m_bDropped)
            SetCurSel(nIndex);
    }
    return nIndex;
}

BOOL CZynComboBox::OnDropDown()
{
    if (IsAutoDroppedWidth())
        AdjustDroppedWidth();
    if (m_bCaptured)
        ReleaseCapture();
    m_bCaptured = m_bHighlighted = FALSE;
    m_bDropped = TRUE;
    m_nSelectionAtDrop = GetCurSel();
    RedrawFrame();
    return FALSE; // the parent hears of it as well
}

BOOL CZynComboBox::OnCloseUp()
{
    m_bDropped = m_bHighlighted = FALSE;
    if (m_bSelectExactOnClose && GetCurSel() < 0) {
        CString strText;
        GetWindowText(strText);
        if (const int nIndex = FindStringExact(-1, strText); nIndex >= 0)
            SetCurSel(nIndex);
    }
    RedrawFrame();
    return FALSE;
}

BOOL CZynComboBox::OnSelEndCancel()
{
    if (m_bDropped && m_bRestoreSelectionOnCancel && GetKind() == CBS_DROPDOWNLIST) {
        SetCurSel(m_nSelectionAtDrop);
        m_nSelectionAtDrop = -1;
    }
    return FALSE;
}

BOOL CZynComboBox::OnEditUpdate()
{
    RemoveSecondPrompt();
    if (m_bCheckMode)
        OnEditTextChanged();
    return FALSE;
}

BOOL CZynComboBox::OnSelChange()
{
    RemoveSecondPrompt();
    if (m_bVisualManagerStyle)
        RedrawFrame();
    if (m_bCheckMode && m_wndEdit.GetSafeHwnd()) {
        // The system is about to put the item's text into the edit, which shows all checked items.
        m_wndEdit.SetRedraw(FALSE);
        m_wndEdit.GetWindowText(m_strSavedText);
        PostMessage(RestoreTextLater);
    }
    return FALSE;
}

LRESULT CZynComboBox::OnPostedText(WPARAM, LPARAM)
{
    if (m_wndEdit.GetSafeHwnd()) {
        m_wndEdit.SetWindowText(m_strSavedText);
        m_wndEdit.SetRedraw(TRUE);
        m_wndEdit.Invalidate();
    }
    return 0;
}

// --- Keyboard and mouse

BOOL CZynComboBox::PreTranslateMessage(MSG* pMsg)
{
    if (pMsg->message == WM_CONTEXTMENU && m_bDropped)
        return TRUE;
    if (pMsg->message == WM_KEYDOWN && m_bCheckMode && (m_bDropped || GetKind() == CBS_SIMPLE)) {
        const BOOL bCtrl = ::GetKeyState(VK_CONTROL) < 0;
        const int nItem = m_wndList.GetSafeHwnd() ? m_wndList.GetCurSel() : -1;
        if (nItem >= 0 && ((pMsg->wParam == VK_RETURN && bCtrl) ||
                           (pMsg->wParam == VK_SPACE && (bCtrl || !m_wndEdit.GetSafeHwnd())))) {
            m_wndList.ToggleCheck(nItem);
            return TRUE;
        }
    }
    return CComboBox::PreTranslateMessage(pMsg);
}

void CZynComboBox::OnKeyDown(UINT nChar, UINT nRepCnt, UINT nFlags)
{
    if (!SelectByTranslatedKey(nChar))
        CComboBox::OnKeyDown(nChar, nRepCnt, nFlags);
}

// The system looks for a typed letter among the texts as they were before their translation.
BOOL CZynComboBox::SelectByTranslatedKey(UINT nChar)
{
    const int nCount = GetCount();
    if (!m_bTextsTranslated || nCount < 2 || !(GetStyle() & CBS_HASSTRINGS))
        return FALSE;
    const TCHAR chKey = TCHAR(::MapVirtualKeyW(nChar, MAPVK_VK_TO_CHAR));
    if (chKey < u' ')
        return FALSE;
    CString strKey(chKey);
    strKey.MakeUpper();
    const int nCurrent = GetCurSel();
    for (int i = 1; i <= nCount; ++i) {
        const int nItem = (nCurrent + i) % nCount;
        CString strText;
        GetLBText(nItem, strText);
        TranslateItemText(nItem, strText);
        if (strText.Left(1).MakeUpper() != strKey)
            continue;
        SetCurSel(nItem);
        const int nCode = m_bDropped ? CBN_SELCHANGE : CBN_SELENDOK;
        GetParent()->SendMessage(WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(), nCode), LPARAM(m_hWnd));
        return TRUE;
    }
    return FALSE;
}

void CZynComboBox::SetHighlighted(BOOL bHighlighted)
{
    if (m_bHighlighted == bHighlighted)
        return;
    m_bHighlighted = bHighlighted;
    RedrawWindow(m_rectButton, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
}

void CZynComboBox::OnMouseMove(UINT nFlags, CPoint point)
{
    if (!(nFlags & (MK_LBUTTON | MK_MBUTTON | MK_RBUTTON)) && !m_bDropped) {
        const BOOL bOver = m_rectButton.PtInRect(point);
        if (bOver && !m_bCaptured)
            SetCapture();
        else if (!bOver && m_bCaptured)
            ReleaseCapture();
        m_bCaptured = bOver;
        SetHighlighted(bOver);
    }
    CComboBox::OnMouseMove(nFlags, point);
}

void CZynComboBox::OnLButtonDown(UINT nFlags, CPoint point)
{
    if (std::exchange(m_bCaptured, FALSE)) {
        ReleaseCapture();
        m_bHighlighted = FALSE;
        RedrawFrame();
    }
    CComboBox::OnLButtonDown(nFlags, point);
}

void CZynComboBox::OnCancelMode()
{
    CComboBox::OnCancelMode();
    if (std::exchange(m_bCaptured, FALSE)) {
        ReleaseCapture();
        m_bHighlighted = FALSE;
        RedrawFrame();
    }
}

void CZynComboBox::OnSetFocus(CWnd* pOldWnd)
{
    CComboBox::OnSetFocus(pOldWnd);
    if (!m_strSecondPrompt.IsEmpty() || (!m_strCueBanner.IsEmpty() && IsTextEmpty()))
        m_bHighlighted = TRUE;
    RedrawFrame();
}

void CZynComboBox::OnKillFocus(CWnd* pNewWnd)
{
    HWND hwnd = m_hWnd;
    CComboBox::OnKillFocus(pNewWnd);
    if (!::IsWindow(hwnd))
        return;
    if (HasPrompt())
        m_bHighlighted = FALSE;
    if (m_bVisualManagerStyle || HasPrompt())
        RedrawFrame();
}

// --- Look

void CZynComboBox::RedrawFrame(UINT nFlags)
{
    if (GetSafeHwnd())
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_FRAME | RDW_UPDATENOW | nFlags);
}

LRESULT CZynComboBox::OnPostedRedraw(WPARAM wParam, LPARAM)
{
    if (wParam == RedrawList) {
        if (m_wndList.GetSafeHwnd()) {
            m_wndList.SetRedraw(TRUE);
            m_wndList.SendMessage(WM_NCPAINT, 1);
        }
        return 0;
    }
    CRect rect;
    GetWindowRect(rect);
    if (CWnd* pParent = GetParent()) {
        pParent->ScreenToClient(rect);
        pParent->RedrawWindow(rect);
    }
    if (wParam != RedrawOutside)
        RedrawFrame();
    return 0;
}

LRESULT CZynComboBox::OnSetText(WPARAM, LPARAM)
{
    const LRESULT lResult = Default();
    if (m_bVisualManagerStyle)
        RedrawFrame();
    return lResult;
}

LRESULT CZynComboBox::OnSetFont(WPARAM, LPARAM)
{
    Default();
    m_nWidestItem = -1;
    UpdateMetrics();
    if (m_wndList.GetSafeHwnd())
        UpdateItemHeight();
    return 0;
}

LRESULT CZynComboBox::OnDpiChanged(WPARAM, LPARAM)
{
    if (m_nWidestItem > 0)
        m_nWidestItem = -1;
    return Default();
}

LRESULT CZynComboBox::OnSetControlVisualManagerMode(WPARAM wParam, LPARAM)
{
    m_bVisualManagerStyle = BOOL(wParam);
    SubclassEdit();
    SubclassList();
    return 0;
}

LRESULT CZynComboBox::OnSetControlAero(WPARAM wParam, LPARAM)
{
    m_bOnGlass = BOOL(wParam);
    SubclassEdit();
    m_wndEdit.m_bOnGlass = m_bOnGlass;
    return 0;
}

LRESULT CZynComboBox::OnEnableTranslation(WPARAM wParam, LPARAM)
{
    m_bTranslate = BOOL(wParam);
    RedrawFrame();
    return 0;
}

LRESULT CZynComboBox::OnAfterChangeLanguage(WPARAM, LPARAM)
{
    m_bTextsTranslated = FALSE;
    m_nWidestItem = -1;
    return 0;
}

LRESULT CZynComboBox::OnChangeVisualManager(WPARAM wParam, LPARAM lParam)
{
    if (m_wndEdit.GetSafeHwnd())
        m_wndEdit.SendMessage(ZYLM_CHANGEVISUALMANAGER, wParam, lParam);
    if (m_wndList.GetSafeHwnd())
        m_wndList.SendMessage(ZYLM_CHANGEVISUALMANAGER, wParam, lParam);
    return 0;
}

LRESULT CZynComboBox::OnRoundedCornersAllowed(WPARAM, LPARAM)
{
    return GetKind() != CBS_SIMPLE;
}

LRESULT CZynComboBox::OnIsControlActive(WPARAM, LPARAM)
{
    return GetDroppedState();
}

// --- Another window in its place

void CZynComboBox::CopyTo(CZynComboBox& other, UINT nFlags)
{
    if (nFlags & CZynListBox::CopyItems) {
        for (int i = 0; i < GetCount(); ++i) {
            CString strText;
            GetLBText(i, strText);
            const int nNew = other.AddString(strText);
            if (nFlags & CZynListBox::CopyItemData)
                other.SetItemData(nNew, GetItemData(i));
            other.SetItemHeight(nNew, UINT(CComboBox::GetItemHeight(i)));
        }
    }
    if (nFlags & CZynListBox::CopySelection) {
        CString strText;
        GetWindowText(strText);
        if (GetCurSel() >= 0)
            other.SetCurSel(GetCurSel());
        else
            other.SetWindowText(strText);
    }
    other.SendMessage(CB_SETLOCALE, WPARAM(SendMessage(CB_GETLOCALE)));
    other.SetTopIndex(GetTopIndex());
    other.SetHorizontalExtent(GetHorizontalExtent());
    other.SetExtendedUI(GetExtendedUI());
    if (GetDroppedWidth() != m_nInitialDroppedWidth)
        other.SetDroppedWidth(UINT(GetDroppedWidth()));
}

BOOL CZynComboBox::RecreateWithStyle(DWORD dwRemove, DWORD dwAdd, UINT nFlags)
{
    DWORD dwStyle = dwAdd | (GetStyle() & ~dwRemove);
    if (dwStyle == GetStyle())
        return FALSE;
    dwStyle |= WS_VSCROLL;
    if ((dwStyle & 3) == CBS_SIMPLE)
        dwStyle |= CBS_NOINTEGRALHEIGHT;

    CWnd* pParent = GetParent();
    CWnd* pPrevious = GetWindow(GW_HWNDPREV);
    const BOOL bHadFocus = ::GetFocus() == m_hWnd || ::IsChild(m_hWnd, ::GetFocus());
    CRect rect;
    GetDroppedControlRect(rect);
    pParent->ScreenToClient(rect);
    pParent->SetRedraw(FALSE);

    BOOL bCreated;
    {
        CZynComboBox other;
        other.m_bVisualManagerStyle = FALSE;
        bCreated = other.CreateEx(GetExStyle(), u"COMBOBOX", nullptr, dwStyle, rect, pParent, UINT(GetDlgCtrlID()));
        if (bCreated) {
            other.SetFont(GetFont(), FALSE);
            CopyTo(other, nFlags);
            std::vector<std::unique_ptr<ItemRecord>> arRecords;
            if (nFlags & CZynListBox::CopyItems)
                arRecords = std::move(m_arRecords);
            m_wndEdit.UnsubclassWindow();
            m_wndList.UnsubclassWindow();
            DestroyWindow();
            other.m_wndEdit.UnsubclassWindow();
            other.m_wndList.UnsubclassWindow();
            SubclassWindow(other.UnsubclassWindow());
            m_arRecords = std::move(arRecords);
        }
    }
    if (bCreated) {
        SetWindowPos(pPrevious ? pPrevious : &wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
        if (bHadFocus && (nFlags & CZynListBox::KeepFocus))
            SetFocus();
        OnRecreated();
    }
    pParent->SetRedraw(TRUE);
    pParent->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW | RDW_ALLCHILDREN);
    return bCreated;
}
