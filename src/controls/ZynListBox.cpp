#include "controls/ZynListBox.h"

#include <algorithm>
#include <memory>

#include "controls/BoldFont.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynToolTipCtrl.h"
#include "core/ZynTooltipFactory.h"
#include "core/ZynValueScope.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynListBox, CListBox)

BEGIN_MESSAGE_MAP(CZynListBox, CListBox)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_PAINT()
ON_WM_NCPAINT()
ON_WM_ERASEBKGND()
ON_WM_SIZE()
ON_WM_VSCROLL()
ON_WM_HSCROLL()
ON_WM_MOUSEWHEEL()
ON_WM_MOUSEMOVE()
ON_WM_MOUSELEAVE()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_CANCELMODE()
ON_WM_KEYDOWN()
ON_WM_SETTINGCHANGE()
ON_CONTROL_REFLECT_EX(LBN_SELCHANGE, &CZynListBox::OnSelChange)
ON_NOTIFY_EX_RANGE(TTN_NEEDTEXTW, 0, 0xFFFF, &CZynListBox::OnNeedTipText)
ON_MESSAGE(WM_PRINTCLIENT, &CZynListBox::OnPrintClient)
ON_MESSAGE(WM_PRINT, &CZynListBox::OnPrint)
ON_MESSAGE(WM_SETFONT, &CZynListBox::OnSetFont)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynListBox::OnDpiChanged)
ON_MESSAGE(LB_ADDSTRING, &CZynListBox::OnAddItem)
ON_MESSAGE(LB_INSERTSTRING, &CZynListBox::OnAddItem)
ON_MESSAGE(LB_GETITEMDATA, &CZynListBox::OnGetItemData)
ON_MESSAGE(LB_SETITEMDATA, &CZynListBox::OnSetItemData)
ON_MESSAGE(LB_SELECTSTRING, &CZynListBox::OnSelectString)
ON_MESSAGE(LB_SETCURSEL, &CZynListBox::OnSetCurSel)
ON_MESSAGE(LB_SETTABSTOPS, &CZynListBox::OnSetTabStops)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLVMMODE, &CZynListBox::OnSetControlVisualManagerMode)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLAERO, &CZynListBox::OnSetControlAero)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROBACKSTAGEMMODE, &CZynListBox::OnSetControlBackstageMode)
ON_REGISTERED_MESSAGE(ZYLM_ENABLECONTROLTRANSLATION, &CZynListBox::OnEnableTranslation)
ON_REGISTERED_MESSAGE(ZYLM_AFTER_CHANGE_UI_LANGUAGE, &CZynListBox::OnAfterChangeLanguage)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynListBox::OnChangeVisualManager)
ON_REGISTERED_MESSAGE(ZYLM_UPDATETOOLTIPS, &CZynListBox::OnUpdateToolTips)
END_MESSAGE_MAP()

namespace
{

int Scale(int nValue, const CWnd* pWnd)
{
    return CZynCommonTools::ScaleByDpi(nValue, pWnd);
}

HICON CopyOf(HICON hIcon)
{
    return hIcon ? ::CopyIcon(hIcon) : nullptr;
}

}

// --- Records of items

CZynListBoxItemData::CZynListBoxItemData(const CZynListBoxItemData& other)
    : m_nCheck(other.m_nCheck), m_dwData(other.m_dwData), m_strDescription(other.m_strDescription),
      m_bIsPinned(other.m_bIsPinned), m_bIsEnabled(other.m_bIsEnabled), m_nImageIndex(other.m_nImageIndex),
      m_hIcon(CopyOf(other.m_hIcon)), m_strToolTip(other.m_strToolTip),
      m_strToolTipDescription(other.m_strToolTipDescription), m_strAutoToolTip(other.m_strAutoToolTip),
      m_clrBar(other.m_clrBar), m_bIsCheckEnabled(other.m_bIsCheckEnabled), m_nIndent(other.m_nIndent),
      m_bIsRadio(other.m_bIsRadio), m_nBadgeNumber(other.m_nBadgeNumber), m_clrBadge(other.m_clrBadge),
      m_bIsCaption(other.m_bIsCaption)
{
}

CZynListBoxItemData::~CZynListBoxItemData()
{
    DestroyIcons();
}

void CZynListBoxItemData::DestroyIcons()
{
    for (HICON* pIcon : {&m_hIcon, &m_hIconDisabled})
        if (HICON hIcon = std::exchange(*pIcon, nullptr))
            DestroyIcon(hIcon);
}

// What the system keeps as the item's data is a pointer to the record, which the list box owns.
CZynListBoxItemData* CZynListBox::GetRecord(int nIndex) const
{
    if (!m_hWnd || !IsOwnerDraw() || nIndex < 0 || nIndex >= GetCount())
        return nullptr;
    return reinterpret_cast<CZynListBoxItemData*>(const_cast<CZynListBox*>(this)->CallSystem(LB_GETITEMDATA, nIndex));
}

CZynListBoxItemData* CZynListBox::EnsureRecord(int nIndex)
{
    if (auto* pRecord = GetRecord(nIndex))
        return pRecord;
    if (!m_hWnd || !IsOwnerDraw() || nIndex < 0 || nIndex >= GetCount())
        return nullptr;
    auto pNew = std::make_unique<CZynListBoxItemData>();
    if (CallSystem(LB_SETITEMDATA, nIndex, LPARAM(pNew.get())) == LB_ERR)
        return nullptr;
    return pNew.release();
}

LRESULT CZynListBox::CallSystem(UINT message, WPARAM wParam, LPARAM lParam)
{
    return DefWindowProc(message, wParam, lParam);
}

LRESULT CZynListBox::OnAddItem(WPARAM wParam, LPARAM lParam)
{
    m_bToolTipsDirty = TRUE;
    const UINT message = GetCurrentMessage()->message;
    if (!IsOwnerDraw() || (GetStyle() & LBS_HASSTRINGS))
        return CallSystem(message, wParam, lParam);
    auto pRecord = std::make_unique<CZynListBoxItemData>();
    pRecord->m_dwData = DWORD_PTR(lParam);
    const LRESULT nIndex = CallSystem(message, wParam, LPARAM(pRecord.get()));
    if (nIndex >= 0)
        pRecord.release();
    return nIndex;
}

LRESULT CZynListBox::OnGetItemData(WPARAM wParam, LPARAM lParam)
{
    const LRESULT lData = CallSystem(LB_GETITEMDATA, wParam, lParam);
    if (!IsOwnerDraw() || lData == LB_ERR || lData == 0)
        return lData;
    return LRESULT(reinterpret_cast<const CZynListBoxItemData*>(lData)->m_dwData);
}

LRESULT CZynListBox::OnSetItemData(WPARAM wParam, LPARAM lParam)
{
    if (!IsOwnerDraw())
        return CallSystem(LB_SETITEMDATA, wParam, lParam);
    auto* pRecord = EnsureRecord(int(wParam));
    if (!pRecord)
        return LB_ERR;
    pRecord->m_dwData = DWORD_PTR(lParam);
    return 0;
}

void CZynListBox::DeleteItem(LPDELETEITEMSTRUCT lpDelete)
{
    const int nIndex = int(lpDelete->itemID);
    if (nIndex == m_nBoldItem)
        m_nBoldItem = -1;
    if (!IsOwnerDraw()) {
        CListBox::DeleteItem(lpDelete);
        return;
    }
    const std::unique_ptr<CZynListBoxItemData> pRecord(
        lpDelete->itemData ? reinterpret_cast<CZynListBoxItemData*>(lpDelete->itemData) : GetRecord(nIndex));
    if (!pRecord)
        return;
    m_nIcons -= pRecord->m_hIcon ? 1 : 0;
    m_nCaptions -= pRecord->m_bIsCaption ? 1 : 0;
    const CZynValueScope data(lpDelete->itemData, ULONG_PTR(pRecord->m_dwData));
    CListBox::DeleteItem(lpDelete);
}

BOOL CZynListBox::OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* pLResult)
{
    if (message != WM_COMPAREITEM || !IsOwnerDraw())
        return CListBox::OnChildNotify(message, wParam, lParam, pLResult);
    COMPAREITEMSTRUCT compare = *reinterpret_cast<const COMPAREITEMSTRUCT*>(lParam);
    for (ULONG_PTR* pData : {&compare.itemData1, &compare.itemData2})
        if (const auto* pRecord = reinterpret_cast<const CZynListBoxItemData*>(*pData))
            *pData = pRecord->m_dwData;
    *pLResult = CompareItem(&compare);
    return TRUE;
}

// --- Start and sizes

CZynListBox::CZynListBox() : m_bVisualManagerStyle(SystemInfo().m_bControlsVisualManagerStyle), m_ScrollBars(*this) {}

CZynListBox::~CZynListBox() = default;

int CZynListBox::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CListBox::OnCreate(lpCreateStruct) == -1)
        return -1;
    Initialize();
    return 0;
}

void CZynListBox::PreSubclassWindow()
{
    CListBox::PreSubclassWindow();
    m_ScrollBars.ReadStyles();
    HFONT hFont = nullptr;
    CZynCommonTools::GetParentDialogFont(m_hWnd, hFont, FALSE);
    Initialize();
    if (hFont)
        ApplyFont(hFont);
}

// --- Scroll bars of the theme

LRESULT CZynListBox::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    BOOL bHandled = FALSE;
    const LRESULT result = m_ScrollBars.ProcessMessage(message, wParam, lParam, &bHandled);
    return bHandled ? result : CListBox::WindowProc(message, wParam, lParam);
}

LRESULT CZynListBox::ScrollBars::OwnerWindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    return m_List.CListBox::WindowProc(message, wParam, lParam);
}

BOOL CZynListBox::ScrollBars::IsEnabled()
{
    return SystemInfo().m_dwThemedScrollBarKinds & ZYN_SCROLLBARS_LISTBOX && m_List.m_bVisualManagerStyle;
}

// The message has room for 65536 items only.
BOOL CZynListBox::ScrollBars::OnThumbTrack(int nBar, int nPos)
{
    if (nBar != SB_VERT)
        return FALSE;
    m_List.SetTopIndex(nPos);
    m_List.RedrawAll();
    return TRUE;
}

BOOL CZynListBox::ScrollBars::OnFillScrollBarArea(CDC* pDC, CRect rect, BOOL, COLORREF*)
{
    COLORREF clrText = COLORREF(-1);
    m_List.FillBackground(pDC, rect, clrText);
    return TRUE;
}

void CZynListBox::Initialize()
{
    m_bMultiColumn = (GetStyle() & LBS_MULTICOLUMN) != 0;
    if (m_bMultiColumn)
        m_bHotHighlight = FALSE;
    if (HasFixedHeightStrings())
        SetItemHeight(-1, UINT(CalcItemHeight()));
}

void CZynListBox::OnDestroy()
{
    CZynTooltipFactory::DeleteToolTip(m_pToolTip);
    m_hFont = nullptr;
    m_fontBold.DeleteObject();
    m_fontCaption.DeleteObject();
    CListBox::OnDestroy();
}

BOOL CZynListBox::HasFixedHeightStrings() const
{
    return (GetStyle() & (LBS_OWNERDRAWFIXED | LBS_HASSTRINGS)) == (LBS_OWNERDRAWFIXED | LBS_HASSTRINGS);
}

BOOL CZynListBox::HasVariableHeightStrings() const
{
    return (GetStyle() & (LBS_OWNERDRAWVARIABLE | LBS_HASSTRINGS)) == (LBS_OWNERDRAWVARIABLE | LBS_HASSTRINGS);
}

void CZynListBox::ApplyFont(HFONT hFont)
{
    m_hFont = hFont;
    CZynCommonTools::ValidateFont(m_hFont);
    m_fontBold.DeleteObject();
    m_fontCaption.DeleteObject();
    m_nTextHeight = m_nCaptionTextHeight = -1;
    if (m_bDefaultTabStops)
        m_arTabStops.clear();
    if (HasFixedHeightStrings())
        SetItemHeight(-1, UINT(CalcItemHeight()));
}

int CZynListBox::GetTextHeight()
{
    if (m_nTextHeight != -1)
        return m_nTextHeight;
    if (!m_hFont)
        return CZynCommonTools::GetTextHeight(this);
    CClientDC dc(this);
    HGDIOBJ hOldFont = ::SelectObject(dc, m_hFont);
    TEXTMETRIC metrics;
    dc.GetTextMetrics(&metrics);
    ::SelectObject(dc, hOldFont);
    return m_nTextHeight = metrics.tmHeight;
}

CFont* CZynListBox::GetItemFont() const
{
    return m_hFont ? CFont::FromHandle(m_hFont) : CZynCommonTools::GetRegularFont(this);
}

CFont* CZynListBox::GetBoldItemFont()
{
    return m_hFont ? GetBoldForm(m_hFont, m_fontBold) : CZynCommonTools::GetBoldFont(this);
}

CFont* CZynListBox::GetCaptionFont()
{
    if (!m_hFont)
        return CZynCommonTools::GetMediumFont(this);
    if (!m_fontCaption.GetSafeHandle()) {
        LOGFONT logFont;
        GetItemFont()->GetLogFont(&logFont);
        const LONG nHeight = LONG((std::abs(logFont.lfHeight) + 2) * 1.25);
        logFont.lfHeight = logFont.lfHeight < 0 ? -nHeight : nHeight;
        m_fontCaption.CreateFontIndirect(&logFont);
    }
    return &m_fontCaption;
}

int CZynListBox::CalcItemHeight()
{
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    const int nText = GetTextHeight();
    const int nMargin = Scale(m_nDescriptionLines > 0 ? 4 : 1, this);

    int nHeight = m_bHasCheckBoxes ? int(pManager->GetCheckBoxSize().cy) + 4 : 0;
    if (m_sizeImage.cy > 0)
        nHeight = std::max(nHeight, int(m_sizeImage.cy) + 4);
    if (m_bHasPins)
        nHeight = std::max(nHeight, int(pManager->GetMenuImageSize().cy));
    if (m_bPropertySheetList)
        nHeight = std::max(nHeight, nText * 9 / 5);
    else if (m_nDescriptionLines > 0 && !m_bAddingCaption)
        nHeight = std::max(nHeight, (nText + nMargin) * (m_nDescriptionLines + 1));
    else
        nHeight = std::max(nHeight, nText + nMargin + (HasFixedHeightStrings() ? 0 : 2));

    m_nThemeExtraHeight = m_bVisualManagerStyle ? pManager->GetListBoxItemExtraHeight(this) : 0;
    return nHeight + 2 * m_nExtraMargin + m_nThemeExtraHeight;
}

void CZynListBox::MeasureItem(LPMEASUREITEMSTRUCT lpMeasure)
{
    lpMeasure->itemHeight = UINT(CalcItemHeight());
    const int nIndex = int(lpMeasure->itemID);
    if (!HasVariableHeightStrings() || (!m_bAddingCaption && !IsCaptionItem(nIndex)))
        return;
    if (m_bAddingSeparator || IsSeparatorItem(nIndex)) {
        lpMeasure->itemHeight = UINT(Scale(8, this));
        return;
    }
    const int nText =
        m_bLargeCaptions ? CZynCommonTools::GetMediumTextHeight(this) : CZynCommonTools::GetTextHeight(this);
    lpMeasure->itemHeight = UINT(nText + Scale(8, this));
}

int CZynListBox::GetColorBarWidth()
{
    if (!m_bHasColorBars)
        return 0;
    return m_nColorBarWidth > 0 ? m_nColorBarWidth : Scale(6, this);
}

// --- Images and texts of items

BOOL CZynListBox::SetImageList(HIMAGELIST hImageList, int nMargin)
{
    m_hImageList = hImageList;
    m_sizeImage = CSize(0, 0);
    m_DisabledImages.Clear();
    if (!hImageList)
        return FALSE;
    int cx = 0, cy = 0;
    ImageList_GetIconSize(hImageList, &cx, &cy);
    m_sizeImage = CSize(cx, cy);
    m_DisabledImages.CreateFromImageList(*CImageList::FromHandle(hImageList));
    m_DisabledImages.ConvertToGrayScale();
    if (m_hWnd && HasFixedHeightStrings() && GetItemHeight(0) < cy + 2 * nMargin)
        SetItemHeight(-1, UINT(cy + 2 * nMargin));
    return TRUE;
}

CSize CZynListBox::GetImageSize() const
{
    return m_sizeImage.cx == 0 && m_Images.GetCount() > 0 ? m_Images.GetImageSize() : m_sizeImage;
}

BOOL CZynListBox::SetItemImage(int nIndex, int nImage)
{
    auto* pRecord = EnsureRecord(nIndex);
    if (!pRecord)
        return FALSE;
    pRecord->m_nImageIndex = nImage;
    RaiseItem(nIndex, pRecord->m_bIsCaption ? int(m_sizeImage.cy) : 0);
    return TRUE;
}

int CZynListBox::GetItemImage(int nIndex) const
{
    const auto* pRecord = GetRecord(nIndex);
    return pRecord ? pRecord->m_nImageIndex : -1;
}

BOOL CZynListBox::SetItemIcon(int nIndex, HICON hIcon)
{
    auto* pRecord = EnsureRecord(nIndex);
    if (!pRecord)
        return FALSE;
    m_nIcons += (hIcon ? 1 : 0) - (pRecord->m_hIcon ? 1 : 0);
    pRecord->DestroyIcons();
    pRecord->m_hIcon = CopyOf(hIcon);
    if (hIcon && m_sizeImage == CSize(0, 0))
        m_sizeImage = CZynCommonTools::GetIconSize(hIcon);
    RaiseItem(nIndex, hIcon ? int(m_sizeImage.cy) : 0);
    return TRUE;
}

void CZynListBox::RaiseItem(int nIndex, int nImageHeight)
{
    const int nHeight = nImageHeight > 0 ? nImageHeight + Scale(4, this) : 0;
    if (HasVariableHeightStrings() && GetItemHeight(nIndex) < nHeight)
        SetItemHeight(nIndex, UINT(nHeight));
}

HICON CZynListBox::GetItemIcon(int nIndex) const
{
    const auto* pRecord = GetRecord(nIndex);
    return pRecord ? pRecord->m_hIcon : nullptr;
}

BOOL CZynListBox::SetItemDescription(int nIndex, const CString& strText)
{
    auto* pRecord = EnsureRecord(nIndex);
    if (pRecord)
        pRecord->m_strDescription = strText;
    return pRecord != nullptr;
}

CString CZynListBox::GetItemDescription(int nIndex) const
{
    const auto* pRecord = GetRecord(nIndex);
    return pRecord ? pRecord->m_strDescription : CString();
}

BOOL CZynListBox::SetItemColor(int nIndex, COLORREF clr)
{
    auto* pRecord = EnsureRecord(nIndex);
    if (pRecord)
        pRecord->m_clrBar = clr;
    return pRecord != nullptr;
}

COLORREF CZynListBox::GetItemColor(int nIndex) const
{
    const auto* pRecord = GetRecord(nIndex);
    return pRecord ? pRecord->m_clrBar : COLORREF(-1);
}

void CZynListBox::SetItemIndent(int nIndex, int nIndent)
{
    if (auto* pRecord = EnsureRecord(nIndex))
        pRecord->m_nIndent = nIndent;
}

int CZynListBox::GetItemIndent(int nIndex) const
{
    const auto* pRecord = GetRecord(nIndex);
    return pRecord ? pRecord->m_nIndent : 0;
}

void CZynListBox::SetItemBadge(int nIndex, int nNumber, COLORREF clr, BOOL bRedraw)
{
    auto* pRecord = nNumber < 0 || IsCaptionItem(nIndex) ? nullptr : EnsureRecord(nIndex);
    if (!pRecord)
        return;
    pRecord->m_nBadgeNumber = nNumber;
    pRecord->m_clrBadge = clr;
    if (bRedraw)
        RedrawItem(nIndex);
}

int CZynListBox::GetItemBadgeNumber(int nIndex) const
{
    const auto* pRecord = GetRecord(nIndex);
    return pRecord ? pRecord->m_nBadgeNumber : 0;
}

COLORREF CZynListBox::GetItemBadgeColor(int nIndex) const
{
    const auto* pRecord = GetRecord(nIndex);
    return pRecord ? pRecord->m_clrBadge : 0xFF000000;
}

COLORREF CZynListBox::GetItemTextColor(int nIndex)
{
    return CZynVisualManager::GetInstance()->GetCheckListBoxItemColor(this, nIndex);
}

// --- Captions and rows

int CZynListBox::AddCaption(LPCTSTR lpszText)
{
    if (IsCaptionsDisabled() || m_bMultiColumn)
        return -1;
    int nIndex;
    {
        const CZynValueScope caption(m_bAddingCaption, TRUE);
        const CZynValueScope separator(m_bAddingSeparator, !lpszText || !*lpszText);
        nIndex = AddString(lpszText ? lpszText : u"");
    }
    if (auto* pRecord = EnsureRecord(nIndex)) {
        pRecord->m_bIsCaption = TRUE;
        ++m_nCaptions;
    }
    return nIndex;
}

void CZynListBox::ResetContent()
{
    CListBox::ResetContent();
    m_sizeImage = CSize(0, 0);
    m_hImageList = nullptr;
    m_nIcons = m_nCaptions = 0;
    m_bHasColorBars = m_bTextsTranslated = FALSE;
    m_nLastScrollPos = m_nHotItem = -1;
    CZynTooltipFactory::DeleteToolTip(m_pToolTip);
}

BOOL CZynListBox::IsCaptionItem(int nIndex) const
{
    const auto* pRecord = m_nCaptions > 0 ? GetRecord(nIndex) : nullptr;
    return pRecord && pRecord->m_bIsCaption;
}

BOOL CZynListBox::IsSeparatorItem(int nIndex) const
{
    return IsCaptionItem(nIndex) && GetItemText(nIndex).IsEmpty();
}

CString CZynListBox::GetItemText(int nIndex) const
{
    CString strText;
    if (GetStyle() & LBS_HASSTRINGS)
        GetText(nIndex, strText);
    return strText;
}

BOOL CZynListBox::IsItemEnabled(int nIndex) const
{
    const auto* pRecord = GetRecord(nIndex);
    return !pRecord || pRecord->m_bIsEnabled;
}

BOOL CZynListBox::IsAlternateRow(int nIndex) const
{
    if (!m_bAlternateRows || nIndex < 0 || nIndex >= GetCount() || IsCaptionItem(nIndex))
        return FALSE;
    if (m_nCaptions == 0)
        return nIndex % 2 != 0;
    int nPosition = 0; // among the items of its group
    for (int i = nIndex - 1; i >= 0; --i) {
        if (!IsCaptionItem(i))
            ++nPosition;
        else if (!IsSeparatorItem(i))
            break;
    }
    return nPosition % 2 != 0;
}

// --- Pins and states

void CZynListBox::EnablePins(BOOL bEnable)
{
    m_bHasPins = bEnable;
    if (GetSafeHwnd())
        RedrawAll();
}

void CZynListBox::SetItemPinned(int nIndex, BOOL bPinned, BOOL bRedraw)
{
    if (auto* pRecord = EnsureRecord(nIndex)) {
        pRecord->m_bIsPinned = bPinned;
        if (bRedraw)
            RedrawItem(nIndex);
    }
}

BOOL CZynListBox::IsItemPinned(int nIndex) const
{
    const auto* pRecord = GetRecord(nIndex);
    return pRecord && pRecord->m_bIsPinned;
}

void CZynListBox::ResetPins()
{
    for (int i = 0; i < GetCount(); ++i)
        if (auto* pRecord = GetRecord(i))
            pRecord->m_bIsPinned = FALSE;
}

void CZynListBox::EnableItem(int nIndex, BOOL bEnable, BOOL bRedraw)
{
    if (auto* pRecord = EnsureRecord(nIndex)) {
        pRecord->m_bIsEnabled = bEnable;
        if (bRedraw)
            RedrawItem(nIndex);
    }
}

void CZynListBox::RedrawItem(int nIndex)
{
    CRect rect;
    if (GetSafeHwnd() && nIndex >= 0 && GetItemRect(nIndex, rect) != LB_ERR)
        RedrawWindow(rect, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW);
}

// --- Messages

LRESULT CZynListBox::OnSelectString(WPARAM, LPARAM)
{
    const int nBefore = GetCurSel();
    const LRESULT lResult = Default();
    if (!IsOwnerDraw())
        return lResult;
    if (IsSelectionMultiple()) {
        RedrawAll();
    } else {
        RedrawItem(nBefore);
        RedrawItem(GetCurSel());
    }
    return lResult;
}

LRESULT CZynListBox::OnSetCurSel(WPARAM, LPARAM)
{
    const LRESULT lResult = Default();
    m_bPinFocused = FALSE;
    RedrawAll();
    return lResult;
}

LRESULT CZynListBox::OnSetTabStops(WPARAM wParam, LPARAM lParam)
{
    m_arTabStops.clear();
    if (m_bMultiColumn)
        return 0;
    const auto* pStops = reinterpret_cast<const int*>(lParam);
    if (pStops)
        m_arTabStops.assign(pStops, pStops + wParam);
    m_bDefaultTabStops = m_arTabStops.empty();
    return Default();
}

LRESULT CZynListBox::OnSetFont(WPARAM wParam, LPARAM)
{
    ApplyFont(HFONT(wParam));
    return Default();
}

void CZynListBox::OnSize(UINT nType, int cx, int cy)
{
    CListBox::OnSize(nType, cx, cy);
    m_bToolTipsDirty = TRUE;
}

void CZynListBox::OnVScroll(UINT nSBCode, UINT nPos, CScrollBar* pScrollBar)
{
    if (AfxGetSafeHwnd(m_pToolTip))
        m_pToolTip->Pop();
    CListBox::OnVScroll(nSBCode, nPos, pScrollBar);
    RedrawAll();
}

void CZynListBox::OnHScroll(UINT nSBCode, UINT nPos, CScrollBar* pScrollBar)
{
    CListBox::OnHScroll(nSBCode, nPos, pScrollBar);
    if (m_bMultiColumn && AfxGetSafeHwnd(m_pToolTip))
        UpdateToolTips();
    RedrawAll();
}

BOOL CZynListBox::OnMouseWheel(UINT nFlags, short zDelta, CPoint pt)
{
    const BOOL bScrolled = CListBox::OnMouseWheel(nFlags, zDelta, pt);
    if (bScrolled)
        RedrawAll();
    return bScrolled;
}

BOOL CZynListBox::OnSelChange()
{
    RedrawAll();
    return FALSE; // the parent hears of it as well
}

void CZynListBox::OnSettingChange(UINT uFlags, LPCTSTR lpszSection)
{
    CListBox::OnSettingChange(uFlags, lpszSection);
    if (uFlags != SPI_SETNONCLIENTMETRICS)
        return;
    m_fontBold.DeleteObject();
    m_fontCaption.DeleteObject();
    RedrawAll();
}

LRESULT CZynListBox::OnDpiChanged(WPARAM, LPARAM)
{
    const LRESULT lResult = Default();
    ApplyFont(m_hFont);
    if (HasVariableHeightStrings()) {
        for (int i = 0; i < GetCount(); ++i) {
            MEASUREITEMSTRUCT measure = {};
            measure.CtlType = ODT_LISTBOX;
            measure.CtlID = UINT(GetDlgCtrlID());
            measure.itemID = UINT(i);
            measure.itemData = GetItemData(i);
            GetParent()->SendMessage(WM_MEASUREITEM, measure.CtlID, LPARAM(&measure));
            if (measure.itemHeight != 0)
                SetItemHeight(i, measure.itemHeight);
        }
    }
    RedrawAll();
    return lResult;
}

LRESULT CZynListBox::OnSetControlVisualManagerMode(WPARAM wParam, LPARAM)
{
    m_bVisualManagerStyle = BOOL(wParam);
    return 0;
}

LRESULT CZynListBox::OnSetControlAero(WPARAM wParam, LPARAM)
{
    m_bOnGlass = BOOL(wParam);
    return 0;
}

LRESULT CZynListBox::OnSetControlBackstageMode(WPARAM, LPARAM)
{
    m_bBackstageMode = TRUE;
    return 0;
}

LRESULT CZynListBox::OnEnableTranslation(WPARAM wParam, LPARAM)
{
    m_bTranslate = BOOL(wParam);
    RedrawAll();
    return 0;
}

LRESULT CZynListBox::OnAfterChangeLanguage(WPARAM, LPARAM)
{
    m_bTextsTranslated = FALSE;
    return 0;
}

LRESULT CZynListBox::OnChangeVisualManager(WPARAM, LPARAM)
{
    if (m_bVisualManagerStyle && HasFixedHeightStrings()) {
        const int nExtra = CZynVisualManager::GetInstance()->GetListBoxItemExtraHeight(this);
        if (nExtra != m_nThemeExtraHeight)
            SetItemHeight(-1, UINT(GetItemHeight(0) + nExtra - m_nThemeExtraHeight));
        m_nThemeExtraHeight = nExtra;
    }
    return 0;
}

LRESULT CZynListBox::OnUpdateToolTips(WPARAM wParam, LPARAM)
{
    if (AfxGetSafeHwnd(m_pToolTip) && (wParam & CZynTooltipFactory::Grids))
        UpdateToolTips();
    return 0;
}

void CZynListBox::NotifyParent(int nCode)
{
    GetParent()->SendMessage(WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(), nCode), LPARAM(m_hWnd));
}

// --- Another window in its place

BOOL CZynListBox::RecreateWithStyle(DWORD dwRemove, DWORD dwAdd, UINT nFlags)
{
    DWORD dwStyle = dwAdd | (GetStyle() & ~dwRemove);
    if (dwStyle == GetStyle())
        return FALSE;
    dwStyle |= WS_VSCROLL | WS_HSCROLL | LBS_NOINTEGRALHEIGHT;

    CWnd* pParent = GetParent();
    CWnd* pPrevious = GetWindow(GW_HWNDPREV);
    const BOOL bHadFocus = ::GetFocus() == m_hWnd;
    const BOOL bLocked = pParent->IsWindowVisible();
    if (bLocked)
        pParent->SetRedraw(FALSE);
    CRect rect;
    GetWindowRect(rect);
    pParent->ScreenToClient(rect);
    CString strText;
    GetWindowText(strText);

    CZynListBox other;
    const BOOL bCreated =
        other.CWnd::CreateEx(GetExStyle(), u"LISTBOX", strText, dwStyle, rect, pParent, UINT(GetDlgCtrlID()));
    if (bCreated) {
        other.SetFont(GetFont(), FALSE);
        CopyTo(other, nFlags);
        DestroyWindow();
        SubclassWindow(other.UnsubclassWindow());
        CountRecords();
        SendMessage(ZYLM_CHANGEVISUALMANAGER);
        SetWindowPos(pPrevious ? pPrevious : &wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
        if (bHadFocus && (nFlags & KeepFocus))
            SetFocus();
        OnRecreated();
    }
    if (bLocked) {
        pParent->SetRedraw(TRUE);
        pParent->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW | RDW_ALLCHILDREN);
    }
    return bCreated;
}

void CZynListBox::CountRecords()
{
    m_nIcons = m_nCaptions = 0;
    for (int i = 0; i < GetCount(); ++i)
        if (const auto* pRecord = GetRecord(i)) {
            m_nIcons += pRecord->m_hIcon ? 1 : 0;
            m_nCaptions += pRecord->m_bIsCaption ? 1 : 0;
        }
}

void CZynListBox::CopyTo(CZynListBox& other, UINT nFlags)
{
    if (!(nFlags & CopyItems))
        return;
    for (int i = 0; i < GetCount(); ++i) {
        const int nNew = other.AddString(GetItemText(i));
        const auto* pRecord = GetRecord(i);
        if (pRecord && other.IsOwnerDraw()) {
            auto pCopy = std::make_unique<CZynListBoxItemData>(*pRecord);
            if (!(nFlags & CopyItemData))
                pCopy->m_dwData = 0;
            if (other.CallSystem(LB_SETITEMDATA, WPARAM(nNew), LPARAM(pCopy.get())) != LB_ERR)
                pCopy.release();
        } else if (nFlags & CopyItemData) {
            other.SetItemData(nNew, GetItemData(i));
        }
        other.SetItemHeight(nNew, UINT(GetItemHeight(i)));
    }
    if ((nFlags & CopySelection) && !(GetStyle() & LBS_NOSEL)) {
        if (IsSelectionMultiple() && other.IsSelectionMultiple()) {
            for (int i = 0; i < GetCount(); ++i)
                if (GetSel(i) > 0)
                    other.SetSel(i);
        } else if (!other.IsSelectionMultiple()) {
            other.SetCurSel(GetCurSel());
        }
    }
    other.SendMessage(LB_SETLOCALE, WPARAM(SendMessage(LB_GETLOCALE)));
    other.SetTopIndex(GetTopIndex());
    other.SetHorizontalExtent(GetHorizontalExtent());
    other.SetAnchorIndex(GetAnchorIndex());
    other.SetCaretIndex(GetCaretIndex());
}
