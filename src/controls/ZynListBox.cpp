/*
 * Extends the system's list box with icons, descriptions, captions, pins, badges and themed scroll
 * bars. In an owner-drawn list the system's item data points to a record that holds these extras
 * and the caller's own value, and the message handlers translate between the two, so callers see
 * just their value. Records are created on adding or on first use and freed in DeleteItem, and
 * m_nIcons and m_nCaptions must keep pace with them. Item heights follow from font, images and
 * theme. RecreateWithStyle moves everything into a new window under the same object.
 */
#include "controls/ZynListBox.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "controls/BoldFont.h"
#include "controls/ItemPlaces.h"
#include "controls/ZynToolTipCtrl.h"
#include "controls/ZynTooltipFactory.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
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
ON_MESSAGE(WM_DPICHANGED_BEFOREPARENT, &CZynListBox::OnDpiChangedBefore)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynListBox::OnDpiChanged)
ON_MESSAGE(LB_ADDSTRING, &CZynListBox::OnAddItem)
ON_MESSAGE(LB_INSERTSTRING, &CZynListBox::OnAddItem)
ON_MESSAGE(LB_GETITEMDATA, &CZynListBox::OnGetItemData)
ON_MESSAGE(LB_SETITEMDATA, &CZynListBox::OnSetItemData)
ON_MESSAGE(LB_SELECTSTRING, &CZynListBox::OnSelectString)
ON_MESSAGE(LB_SETCURSEL, &CZynListBox::OnSetCurSel)
ON_MESSAGE(LB_SETTABSTOPS, &CZynListBox::OnSetTabStops)
ZYN_CONTROL_LOOK_MESSAGES()
ON_REGISTERED_MESSAGE(ZYLM_ENABLECONTROLTRANSLATION, &CZynListBox::OnEnableTranslation)
ON_REGISTERED_MESSAGE(ZYLM_AFTER_CHANGE_UI_LANGUAGE, &CZynListBox::OnAfterChangeLanguage)
END_MESSAGE_MAP()

namespace
{

int Scale(int value, const CWnd* window)
{
    return CZynCommonTools::ScaleByDpi(value, window);
}

// A record destroys its icons at its end, so a copied record needs a handle of its own; a shared
// one would be destroyed twice.
HICON CopyOf(HICON icon)
{
    return icon ? ::CopyIcon(icon) : nullptr;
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

// The handles are set to null as they are taken, so a second call, such as the destructor's after
// SetItemIcon, finds nothing to destroy.
void CZynListBoxItemData::DestroyIcons()
{
    for (HICON* icon : {&m_hIcon, &m_hIconDisabled})
        if (HICON iconHandle = std::exchange(*icon, nullptr))
            DestroyIcon(iconHandle);
}

// What the system keeps as the item's data is a pointer to the record, which the list box owns.
CZynListBoxItemData* CZynListBox::GetRecord(int index) const
{
    // Without owner drawing the item data is the caller's plain number and must not be read as a
    // pointer. An index out of range gives null as well, so callers can pass -1.
    if (!m_hWnd || !IsOwnerDraw() || index < 0 || index >= GetCount())
        return nullptr;
    return reinterpret_cast<CZynListBoxItemData*>(const_cast<CZynListBox*>(this)->CallSystem(LB_GETITEMDATA, index));
}

// Gives the item a record if it has none, which is the usual case for lists with strings until
// some extra is set. Null means a wrong index, a list without owner drawing or a refusal by the
// system.
CZynListBoxItemData* CZynListBox::EnsureRecord(int index)
{
    if (auto* record = GetRecord(index))
        return record;
    if (!m_hWnd || !IsOwnerDraw() || index < 0 || index >= GetCount())
        return nullptr;
    auto fresh = std::make_unique<CZynListBoxItemData>();
    if (CallSystem(LB_SETITEMDATA, index, LPARAM(fresh.get())) == LB_ERR)
        return nullptr;
    // Ownership goes to the list after the system has stored the pointer; before that, the smart
    // pointer frees the record on failure.
    return fresh.release();
}

LRESULT CZynListBox::CallSystem(UINT message, WPARAM wParam, LPARAM lParam)
{
    // Goes past the message map to the window procedure underneath. Sending LB_GETITEMDATA or
    // LB_SETITEMDATA instead would end in the handlers below, which deal in the caller's values
    // and not in record pointers.
    return DefWindowProc(message, wParam, lParam);
}

LRESULT CZynListBox::OnAddItem(WPARAM wParam, LPARAM lParam)
{
    m_bToolTipsDirty = TRUE;
    const UINT message = GetCurrentMessage()->message;
    // With strings, lParam is the text and a record can wait until it is needed. Without them,
    // lParam is the item's data, which has to be wrapped at once.
    if (!IsOwnerDraw() || (GetStyle() & LBS_HASSTRINGS))
        return CallSystem(message, wParam, lParam);
    auto record = std::make_unique<CZynListBoxItemData>();
    record->m_dwData = DWORD_PTR(lParam);
    // The record is complete before the call, since a sorted list may ask for comparisons during
    // the insertion. A negative result, LB_ERR or LB_ERRSPACE, leaves it with the smart pointer,
    // which frees it.
    const LRESULT index = CallSystem(message, wParam, LPARAM(record.get()));
    if (index >= 0)
        record.release();
    return index;
}

LRESULT CZynListBox::OnGetItemData(WPARAM wParam, LPARAM lParam)
{
    const LRESULT data = CallSystem(LB_GETITEMDATA, wParam, lParam);
    // Zero means that the item has no record yet, and is then also the right answer for the
    // caller.
    if (!IsOwnerDraw() || data == LB_ERR || data == 0)
        return data;
    return LRESULT(reinterpret_cast<const CZynListBoxItemData*>(data)->m_dwData);
}

LRESULT CZynListBox::OnSetItemData(WPARAM wParam, LPARAM lParam)
{
    if (!IsOwnerDraw())
        return CallSystem(LB_SETITEMDATA, wParam, lParam);
    auto* record = EnsureRecord(int(wParam));
    if (!record)
        return LB_ERR;
    record->m_dwData = DWORD_PTR(lParam);
    return 0;
}

// Takes the record back from the system and frees it on leaving. The counters are lowered first,
// while the record can still tell whether it had an icon or was a caption.
void CZynListBox::DeleteItem(LPDELETEITEMSTRUCT remove)
{
    const int index = int(remove->itemID);
    if (index == m_nBoldItem)
        m_nBoldItem = -1;
    if (!IsOwnerDraw()) {
        CListBox::DeleteItem(remove);
        return;
    }
    const std::unique_ptr<CZynListBoxItemData> record(
        remove->itemData ? reinterpret_cast<CZynListBoxItemData*>(remove->itemData) : GetRecord(index));
    if (!record)
        return;
    m_nIcons -= record->m_hIcon ? 1 : 0;
    m_nCaptions -= record->m_bIsCaption ? 1 : 0;
    // The base class, and through it the owner, sees the caller's value in place of the pointer.
    // The scope ends before the record does, as it was declared later.
    const CZynValueScope data(remove->itemData, ULONG_PTR(record->m_dwData));
    CListBox::DeleteItem(remove);
}

BOOL CZynListBox::OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    if (message != WM_COMPAREITEM || !IsOwnerDraw())
        return CListBox::OnChildNotify(message, wParam, lParam, result);
    // The comparison works on a copy, so the system's structure keeps its pointers. Items without
    // a record keep their zero.
    COMPAREITEMSTRUCT compare = *reinterpret_cast<const COMPAREITEMSTRUCT*>(lParam);
    for (ULONG_PTR* data : {&compare.itemData1, &compare.itemData2})
        if (const auto* record = reinterpret_cast<const CZynListBoxItemData*>(*data))
            *data = record->m_dwData;
    *result = CompareItem(&compare);
    return TRUE;
}

// --- Start and sizes

CZynListBox::CZynListBox() : m_ScrollBars(*this)
{
    m_nToolTipKind = CZynTooltipFactory::Grids;
    m_Images.EnableRTLMirror(FALSE);
    m_DisabledImages.EnableRTLMirror(FALSE);
}

CZynListBox::~CZynListBox() = default;

int CZynListBox::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CListBox::OnCreate(createStruct) == -1)
        return -1;
    Initialize();
    return 0;
}

void CZynListBox::PreSubclassWindow()
{
    CListBox::PreSubclassWindow();
    m_nHotItem = m_nPressedItem = -1; // of the window before, which the mouse never left
    m_bHotPin = m_bHotCheckBox = m_bTracked = FALSE;
    // Remembers the look from before the window was attached; OnDestroy returns to it, so the
    // object can serve another window.
    m_bBornThemed = m_bVisualManagerStyle;
    m_ScrollBars.ReadStyles();
    HFONT font = nullptr;
    CZynCommonTools::GetParentDialogFont(m_hWnd, font, FALSE);
    Initialize();
    if (font)
        ApplyFont(font);
}

// --- Scroll bars of the theme

LRESULT CZynListBox::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    BOOL handled = FALSE;
    // Typed words and a dragging mouse find captions, too.
    const BOOL finds = m_nCaptions > 0 && !IsSelectionMultiple() &&
                       (message == WM_CHAR || (message == WM_MOUSEMOVE && (wParam & MK_LBUTTON)));
    // Noted before the message is handled, as the selection may have moved to a caption
    // afterwards. Lists without captions or with multiple selection skip this.
    const int before = finds ? GetCurSel() : -1;
    LRESULT result = m_ScrollBars.ProcessMessage(message, wParam, lParam, &handled);
    if (!handled)
        result = CListBox::WindowProc(message, wParam, lParam);
    // The handler may have destroyed the window, hence the test of m_hWnd. A typed letter goes on
    // to a neighbour of the caption, while a drag returns to the item selected before.
    if (finds && m_hWnd && IsCaptionItem(GetCurSel())) {
        if (message == WM_CHAR)
            StepOverCaption(VK_DOWN, before);
        else
            SetCurSel(before);
    }
    return result;
}

LRESULT CZynListBox::ScrollBars::OwnerWindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    // The qualified call matters: CZynListBox::WindowProc would hand the message to the scroll
    // bars again, without end.
    return m_List.CListBox::WindowProc(message, wParam, lParam);
}

BOOL CZynListBox::ScrollBars::IsEnabled()
{
    return SystemInfo().m_dwThemedScrollBarKinds & ZYN_SCROLLBARS_LISTBOX && m_List.m_bVisualManagerStyle;
}

// The message has room for 65536 items only.
BOOL CZynListBox::ScrollBars::OnThumbTrack(int bar, int pos)
{
    if (bar != SB_VERT)
        return FALSE;
    m_List.SetTopIndex(pos);
    m_List.RedrawAll();
    return TRUE;
}

BOOL CZynListBox::ScrollBars::OnFillScrollBarArea(CDC* dc, CRect rect, BOOL, COLORREF*)
{
    COLORREF textColor = NoColor;
    m_List.FillBackground(dc, rect, textColor);
    return TRUE;
}

void CZynListBox::Initialize()
{
    m_bMultiColumn = (GetStyle() & LBS_MULTICOLUMN) != 0;
    if (m_bMultiColumn)
        m_bHotHighlight = FALSE;
    // A list with fixed heights has one height for all items, so the index of -1 has no meaning of
    // its own.
    if (HasFixedHeightStrings())
        SetItemHeight(-1, UINT(m_nItemHeight = CalcItemHeight()));
}

void CZynListBox::OnDestroy()
{
    CZynTooltipFactory::DeleteToolTip(m_pToolTip);
    // Font, measured heights and look belong to the window that goes; left in place they would be
    // applied to the next one attached to this object.
    m_hFont = nullptr;
    m_nTextHeight = m_nCaptionTextHeight = -1;
    m_fontBold.DeleteObject();
    m_fontCaption.DeleteObject();
    m_bVisualManagerStyle = m_bBornThemed; // the next dialog tells it anew
    CListBox::OnDestroy();
}

BOOL CZynListBox::HasFixedHeightStrings() const
{
    // Comparing with the whole mask demands both styles; a test for nonzero would accept either of
    // them.
    return (GetStyle() & (LBS_OWNERDRAWFIXED | LBS_HASSTRINGS)) == (LBS_OWNERDRAWFIXED | LBS_HASSTRINGS);
}

BOOL CZynListBox::HasVariableHeightStrings() const
{
    return (GetStyle() & (LBS_OWNERDRAWVARIABLE | LBS_HASSTRINGS)) == (LBS_OWNERDRAWVARIABLE | LBS_HASSTRINGS);
}

// Null returns to the default fonts. What was derived from the old font is dropped and made again
// when asked for; tab stops set by the caller survive, default ones do not.
void CZynListBox::ApplyFont(HFONT font)
{
    m_hFont = font;
    CZynCommonTools::ValidateFont(m_hFont);
    m_fontBold.DeleteObject();
    m_fontCaption.DeleteObject();
    m_nTextHeight = m_nCaptionTextHeight = -1;
    if (m_bDefaultTabStops)
        m_arTabStops.clear();
    if (HasFixedHeightStrings())
        SetItemHeight(-1, UINT(m_nItemHeight = CalcItemHeight()));
}

int CZynListBox::GetTextHeight()
{
    // -1 stands for not yet measured. Just the height of an own font is cached here; the default
    // font's is asked for each time.
    if (m_nTextHeight != -1)
        return m_nTextHeight;
    if (!m_hFont)
        return CZynCommonTools::GetTextHeight(this);
    CClientDC dc(this);
    HGDIOBJ oldFont = ::SelectObject(dc, m_hFont);
    TEXTMETRIC metrics;
    dc.GetTextMetrics(&metrics);
    ::SelectObject(dc, oldFont);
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
        // A font height of -12 gives (12 + 2) * 1.25 = 17.5, cut to 17, and so -17. The sign is
        // put back because negative heights mean character height and positive ones cell height.
        const LONG height = LONG((std::abs(logFont.lfHeight) + 2) * 1.25);
        logFont.lfHeight = logFont.lfHeight < 0 ? -height : height;
        m_fontCaption.CreateFontIndirect(&logFont);
    }
    return &m_fontCaption;
}

// The tallest of check box, image, pin and text decides, then margins and the theme's extra are
// added. The result is also the yardstick by which OnLookChanged finds how much a theme adds or
// takes away.
int CZynListBox::CalcItemHeight()
{
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    const int text = GetTextHeight();
    const int margin = Scale(m_nDescriptionLines > 0 ? 4 : 1, this);

    int height = m_bHasCheckBoxes ? int(manager->GetCheckBoxSize().cy) + Scale(4, this) : 0;
    if (m_sizeImage.cy > 0)
        height = std::max(height, int(m_sizeImage.cy) + Scale(4, this));
    if (m_bHasPins)
        height = std::max(height, int(manager->GetMenuImageSize().cy));
    // With text 16 high, a property sheet list gets 16 * 9 / 5 = 28. Two description lines at a
    // margin of 4 give (16 + 4) * 3 = 60. A caption being added has no description and takes the
    // last case.
    if (m_bPropertySheetList)
        height = std::max(height, text * 9 / 5);
    else if (m_nDescriptionLines > 0 && !m_bAddingCaption)
        height = std::max(height, (text + margin) * (m_nDescriptionLines + 1));
    else
        height = std::max(height, text + margin + (HasFixedHeightStrings() ? 0 : Scale(2, this)));

    return height + 2 * m_nExtraMargin + (m_bVisualManagerStyle ? manager->GetListBoxItemExtraHeight(this) : 0);
}

void CZynListBox::MeasureItem(LPMEASUREITEMSTRUCT measure)
{
    measure->itemHeight = UINT(CalcItemHeight());
    const int index = int(measure->itemID);
    // During AddString the new caption has no record yet, so the flags set by AddCaption speak for
    // it. On later measuring the record itself answers.
    if (!HasVariableHeightStrings() || (!m_bAddingCaption && !IsCaptionItem(index)))
        return;
    if (m_bAddingSeparator || IsSeparatorItem(index)) {
        measure->itemHeight = UINT(Scale(8, this));
        return;
    }
    const int text =
        m_bLargeCaptions ? CZynCommonTools::GetMediumTextHeight(this) : CZynCommonTools::GetTextHeight(this);
    // A caption just being added cannot have an image; SetItemImage and SetItemIcon raise its
    // height later through RaiseItem.
    const bool hasImage = !m_bAddingCaption && (GetItemImage(index) >= 0 || GetItemIcon(index));
    measure->itemHeight = UINT(std::max(text + Scale(8, this), hasImage ? int(m_sizeImage.cy) + Scale(4, this) : 0));
}

int CZynListBox::GetColorBarWidth()
{
    if (!m_bHasColorBars)
        return 0;
    return m_nColorBarWidth > 0 ? m_nColorBarWidth : Scale(6, this);
}

// --- Images and texts of items

BOOL CZynListBox::SetImageList(HIMAGELIST imageList, int margin)
{
    // Just the handle is kept and nothing here destroys it, so the image list must outlive its
    // use. The grey pictures for disabled items are a copy of its own.
    m_hImageList = imageList;
    m_sizeImage = CSize(0, 0);
    m_DisabledImages.Clear();
    if (!imageList)
        return FALSE;
    int cx = 0, cy = 0;
    ImageList_GetIconSize(imageList, &cx, &cy);
    m_sizeImage = CSize(cx, cy);
    m_DisabledImages.CreateFromImageList(*CImageList::FromHandle(imageList));
    m_DisabledImages.ConvertToGrayScale();
    // Heights are raised here but not lowered: images 32 high with a margin of 4 need 40, and a
    // row of 48 stays.
    if (m_hWnd && HasFixedHeightStrings() && GetItemHeight(0) < cy + 2 * margin)
        SetItemHeight(-1, UINT(cy + 2 * margin));
    if (m_hWnd)
        m_nItemHeight = CalcItemHeight();
    return TRUE;
}

CSize CZynListBox::GetImageSize() const
{
    return m_sizeImage.cx == 0 && m_Images.GetCount() > 0 ? m_Images.GetImageSize() : m_sizeImage;
}

BOOL CZynListBox::SetItemImage(int index, int image)
{
    auto* record = EnsureRecord(index);
    if (!record)
        return FALSE;
    record->m_nImageIndex = image;
    // Ordinary rows already reckon with the image size in CalcItemHeight; a caption is measured by
    // its text and may have to grow.
    RaiseItem(index, record->m_bIsCaption ? int(m_sizeImage.cy) : 0);
    Invalidate();
    return TRUE;
}

int CZynListBox::GetItemImage(int index) const
{
    const auto* record = GetRecord(index);
    return record ? record->m_nImageIndex : -1;
}

BOOL CZynListBox::SetItemIcon(int index, HICON icon)
{
    auto* record = EnsureRecord(index);
    if (!record)
        return FALSE;
    // Counts the difference: a new icon gives 1, a replaced one 0, a removed one -1. It must come
    // before DestroyIcons, which clears the old handle.
    m_nIcons += (icon ? 1 : 0) - (record->m_hIcon ? 1 : 0);
    record->DestroyIcons();
    record->m_hIcon = CopyOf(icon);
    // The first icon sets the image size for the whole list, unless an image list or an earlier
    // icon has done so.
    if (icon && m_sizeImage == CSize(0, 0))
        m_sizeImage = CZynCommonTools::GetIconSize(icon);
    RaiseItem(index, icon ? int(m_sizeImage.cy) : 0);
    Invalidate();
    return TRUE;
}

void CZynListBox::RaiseItem(int index, int imageHeight)
{
    // At 96 DPI an image 32 high asks for 36. Zero asks for nothing, and a row that is high enough
    // stays as it is.
    const int height = imageHeight > 0 ? imageHeight + Scale(4, this) : 0;
    if (HasVariableHeightStrings() && GetItemHeight(index) < height)
        SetItemHeight(index, UINT(height));
}

HICON CZynListBox::GetItemIcon(int index) const
{
    const auto* record = GetRecord(index);
    return record ? record->m_hIcon : nullptr;
}

BOOL CZynListBox::SetItemDescription(int index, const CString& text)
{
    auto* record = EnsureRecord(index);
    if (!record)
        return FALSE;
    record->m_strDescription = text;
    Invalidate();
    return TRUE;
}

CString CZynListBox::GetItemDescription(int index) const
{
    const auto* record = GetRecord(index);
    return record ? record->m_strDescription : CString();
}

BOOL CZynListBox::SetItemColor(int index, COLORREF clr)
{
    auto* record = EnsureRecord(index);
    if (!record)
        return FALSE;
    record->m_clrBar = clr;
    if (clr != NoColor)
        m_bHasColorBars = TRUE; // which ResetContent has ended
    Invalidate();
    return TRUE;
}

COLORREF CZynListBox::GetItemColor(int index) const
{
    const auto* record = GetRecord(index);
    return record ? record->m_clrBar : NoColor;
}

void CZynListBox::SetItemIndent(int index, int indent)
{
    auto* record = EnsureRecord(index);
    if (!record)
        return;
    record->m_nIndent = indent;
    Invalidate();
}

int CZynListBox::GetItemIndent(int index) const
{
    const auto* record = GetRecord(index);
    return record ? record->m_nIndent : 0;
}

void CZynListBox::SetItemBadge(int index, int number, COLORREF clr, BOOL redraw)
{
    // Negative numbers and captions are turned away before EnsureRecord, so that no record is made
    // for them.
    auto* record = number < 0 || IsCaptionItem(index) ? nullptr : EnsureRecord(index);
    if (!record)
        return;
    record->m_nBadgeNumber = number;
    record->m_clrBadge = clr;
    if (redraw)
        RedrawItem(index);
}

int CZynListBox::GetItemBadgeNumber(int index) const
{
    const auto* record = GetRecord(index);
    return record ? record->m_nBadgeNumber : 0;
}

COLORREF CZynListBox::GetItemBadgeColor(int index) const
{
    const auto* record = GetRecord(index);
    return record ? record->m_clrBadge : UnsetColor;
}

COLORREF CZynListBox::GetItemTextColor(int index)
{
    return Theme().GetCheckListBoxItemColor(this, index);
}

// --- Captions and rows

int CZynListBox::AddCaption(LPCTSTR text)
{
    if (IsCaptionsDisabled() || m_bMultiColumn)
        return -1;
    int index;
    {
        // The flags are needed while the system measures the new item inside AddString. The block
        // ends them before anything else is measured; a missing or empty text makes a separator.
        const CZynValueScope caption(m_bAddingCaption, TRUE);
        const CZynValueScope separator(m_bAddingSeparator, !text || !*text);
        index = AddString(text ? text : u"");
    }
    // A failed AddString returns a negative index, for which EnsureRecord gives null, so nothing
    // is counted and the caller gets the error.
    if (auto* record = EnsureRecord(index)) {
        record->m_bIsCaption = TRUE;
        ++m_nCaptions;
    }
    return index;
}

void CZynListBox::ResetContent()
{
    // The items go first, because DeleteItem lowers the counters for records it is told of;
    // zeroing them earlier could take them below zero.
    CListBox::ResetContent();
    m_sizeImage = CSize(0, 0);
    m_hImageList = nullptr;
    m_nIcons = m_nCaptions = 0;
    m_bHasColorBars = m_bTextsTranslated = FALSE;
    m_nLastScrollPos = m_nHotItem = -1;
    CZynTooltipFactory::DeleteToolTip(m_pToolTip);
}

BOOL CZynListBox::IsCaptionItem(int index) const
{
    // Without any captions the record need not be looked up, which keeps the frequent question
    // cheap.
    const auto* record = m_nCaptions > 0 ? GetRecord(index) : nullptr;
    return record && record->m_bIsCaption;
}

BOOL CZynListBox::IsSeparatorItem(int index) const
{
    return IsCaptionItem(index) && GetItemText(index).IsEmpty();
}

CString CZynListBox::GetItemText(int index) const
{
    CString text;
    // An owner-drawn list without strings would answer with the item's data instead of a text, so
    // such items count as having none.
    if (!IsOwnerDraw() || (GetStyle() & LBS_HASSTRINGS))
        GetText(index, text);
    return text;
}

BOOL CZynListBox::IsItemEnabled(int index) const
{
    const auto* record = GetRecord(index);
    // Items without a record are enabled, in keeping with the other getters, which return defaults
    // for them.
    return !record || record->m_bIsEnabled;
}

BOOL CZynListBox::IsAlternateRow(int index) const
{
    if (!m_bAlternateRows || index < 0 || index >= GetCount() || IsCaptionItem(index))
        return FALSE;
    if (m_nCaptions == 0)
        return index % 2 != 0;
    // Counting starts anew below a caption with text, while separators are passed over uncounted.
    // After caption, A, B, separator, the item C has two items before it and so is no alternate
    // row; B, with one, is.
    int position = 0; // among the items of its group
    for (int i = index - 1; i >= 0; --i) {
        if (!IsCaptionItem(i))
            ++position;
        else if (!IsSeparatorItem(i))
            break;
    }
    return position % 2 != 0;
}

// --- Pins and states

void CZynListBox::EnablePins(BOOL enable)
{
    m_bHasPins = enable;
    if (GetSafeHwnd())
        RedrawAll();
}

void CZynListBox::SetItemPinned(int index, BOOL pinned, BOOL redraw)
{
    if (auto* record = EnsureRecord(index)) {
        record->m_bIsPinned = pinned;
        if (redraw)
            RedrawItem(index);
    }
}

BOOL CZynListBox::IsItemPinned(int index) const
{
    const auto* record = GetRecord(index);
    return record && record->m_bIsPinned;
}

void CZynListBox::ResetPins()
{
    // GetRecord suffices, since an item without a record is not pinned.
    for (int i = 0; i < GetCount(); ++i)
        if (auto* record = GetRecord(i))
            record->m_bIsPinned = FALSE;
}

void CZynListBox::EnableItem(int index, BOOL enable, BOOL redraw)
{
    if (auto* record = EnsureRecord(index)) {
        record->m_bIsEnabled = enable;
        if (redraw)
            RedrawItem(index);
    }
}

void CZynListBox::RedrawItem(int index)
{
    CRect rect;
    if (GetSafeHwnd() && index >= 0 && GetItemRect(index, rect) != LB_ERR)
        RedrawWindow(rect, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW);
}

// --- Messages

LRESULT CZynListBox::OnSelectString(WPARAM, LPARAM)
{
    // The old selection has to be known before the system moves it, as both rows change their
    // look. With multiple selection any row may be concerned, and all are redrawn.
    const int before = GetCurSel();
    const LRESULT result = Default();
    if (!IsOwnerDraw())
        return result;
    if (IsSelectionMultiple()) {
        RedrawAll();
    } else {
        RedrawItem(before);
        RedrawItem(GetCurSel());
    }
    return result;
}

LRESULT CZynListBox::OnSetCurSel(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    m_bPinFocused = FALSE;
    RedrawAll();
    return result;
}

LRESULT CZynListBox::OnSetTabStops(WPARAM wParam, LPARAM lParam)
{
    m_arTabStops.clear();
    if (m_bMultiColumn)
        return 0;
    const auto* stops = reinterpret_cast<const int*>(lParam);
    if (stops)
        m_arTabStops.assign(stops, stops + wParam);
    // An empty set means default stops, which ApplyFont may throw away when the font changes.
    m_bDefaultTabStops = m_arTabStops.empty();
    return Default();
}

LRESULT CZynListBox::OnSetFont(WPARAM wParam, LPARAM)
{
    ApplyFont(HFONT(wParam));
    return Default();
}

void CZynListBox::OnSize(UINT type, int cx, int cy)
{
    CListBox::OnSize(type, cx, cy);
    m_bToolTipsDirty = TRUE;
}

void CZynListBox::OnVScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar)
{
    if (AfxGetSafeHwnd(m_pToolTip))
        m_pToolTip->Pop();
    CListBox::OnVScroll(sbCode, pos, scrollBar);
    RedrawAll();
}

void CZynListBox::OnHScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar)
{
    CListBox::OnHScroll(sbCode, pos, scrollBar);
    if (m_bMultiColumn && AfxGetSafeHwnd(m_pToolTip))
        UpdateToolTips();
    RedrawAll();
}

BOOL CZynListBox::OnMouseWheel(UINT flags, short zDelta, CPoint pt)
{
    const BOOL scrolled = CListBox::OnMouseWheel(flags, zDelta, pt);
    if (scrolled)
        RedrawAll();
    return scrolled;
}

BOOL CZynListBox::OnSelChange()
{
    RedrawAll();
    return FALSE; // the parent hears of it as well
}

void CZynListBox::OnSettingChange(UINT flags, LPCTSTR section)
{
    CListBox::OnSettingChange(flags, section);
    if (flags != SPI_SETNONCLIENTMETRICS)
        return;
    m_fontBold.DeleteObject();
    m_fontCaption.DeleteObject();
    RedrawAll();
}

// The system asks for heights when items are added, not when fonts change, so the question is put
// again for each item. It goes to the parent, as the system's own does, and an answer of zero
// leaves the height as it was.
static void MeasureItems(CZynListBox& list)
{
    for (int i = 0; i < list.GetCount(); ++i) {
        MEASUREITEMSTRUCT measure = {};
        measure.CtlType = ODT_LISTBOX;
        measure.CtlID = UINT(list.GetDlgCtrlID());
        measure.itemID = UINT(i);
        measure.itemData = list.GetItemData(i);
        list.GetParent()->SendMessage(WM_MEASUREITEM, measure.CtlID, LPARAM(&measure));
        if (measure.itemHeight != 0)
            list.SetItemHeight(i, measure.itemHeight);
    }
}

// The dialog is about to hand its letters to all; who had none of his own goes on without.
LRESULT CZynListBox::OnDpiChangedBefore(WPARAM, LPARAM)
{
    m_bHadFont = m_hFont != nullptr;
    return Default();
}

LRESULT CZynListBox::OnDpiChanged(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    // Between the two messages the dialog may have sent WM_SETFONT. A list that had its own font
    // keeps the new one; another drops it and goes back to the default font for the present DPI.
    ApplyFont(m_bHadFont ? m_hFont : nullptr);
    if (HasVariableHeightStrings())
        MeasureItems(*this);
    RedrawAll();
    return result;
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
    Invalidate();
    return 0;
}

void CZynListBox::OnLookChanged(LookChange change)
{
    if (change == ToolTipsChanged)
        UpdateToolTips();
    if (change != ThemeChanged || !m_bVisualManagerStyle)
        return;
    // Changing by the difference keeps room gained elsewhere: if the computed height goes from 20
    // to 24, rows of 30 become 34 and not 24.
    const int before = std::exchange(m_nItemHeight, CalcItemHeight()), growth = m_nItemHeight - before;
    if (growth != 0 && HasFixedHeightStrings())
        SetItemHeight(-1, UINT(GetItemHeight(0) + growth));
    else if (growth != 0 && HasVariableHeightStrings())
        MeasureItems(*this);
}

void CZynListBox::NotifyParent(int code)
{
    GetParent()->SendMessage(WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(), code), LPARAM(m_hWnd));
}

// --- Another window in its place

BOOL CZynListBox::RecreateWithStyle(DWORD remove, DWORD add, UINT flags)
{
    // A style in both sets ends up set, as the additions are applied last.
    DWORD style = add | (GetStyle() & ~remove);
    // Compared before the fixed styles are added, so these alone do not cause a new window. FALSE
    // therefore means either that nothing had to change or that creation failed.
    if (style == GetStyle())
        return FALSE;
    style |= WS_VSCROLL | WS_HSCROLL | LBS_NOINTEGRALHEIGHT;

    CWnd* parent = GetParent();
    // The neighbour in the Z-order is kept because that order is also the tab order of a dialog;
    // the new window is put behind it again.
    CWnd* previous = GetWindow(GW_HWNDPREV);
    const BOOL hadFocus = ::GetFocus() == m_hWnd;
    // Switching redrawing on again makes a window visible, so a hidden parent is left alone.
    const BOOL locked = parent->IsWindowVisible();
    if (locked)
        parent->SetRedraw(FALSE);
    CRect rect;
    GetWindowRect(rect);
    parent->ScreenToClient(rect);
    CString text;
    GetWindowText(text);

    CZynListBox other;
    const BOOL created =
        other.CWnd::CreateEx(GetExStyle(), u"LISTBOX", text, style, rect, parent, UINT(GetDlgCtrlID()));
    if (created) {
        other.SetFont(GetFont(), FALSE);
        // Copying happens while both windows exist. The records then belong to the items of the
        // new window and pass with it to this object.
        CopyTo(other, flags);
        // OnDestroy puts the look back to what it was at the start, so it is saved across the
        // change of windows.
        const BOOL isThemed = m_bVisualManagerStyle;
        DestroyWindow();
        // The old window must be gone before this object can take over the new one; `other` gives
        // up the handle so that its end does not destroy the window.
        SubclassWindow(other.UnsubclassWindow());
        m_bVisualManagerStyle = isThemed;
        // The records were made under `other`, so the counters of this object know nothing of them
        // yet.
        CountRecords();
        SendMessage(ZYLM_CHANGEVISUALMANAGER);
        SetWindowPos(previous ? previous : &wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
        if (hadFocus && (flags & KeepFocus))
            SetFocus();
        OnRecreated();
    }
    if (locked) {
        parent->SetRedraw(TRUE);
        parent->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW | RDW_ALLCHILDREN);
    }
    return created;
}

void CZynListBox::CountRecords()
{
    m_nIcons = m_nCaptions = 0;
    for (int i = 0; i < GetCount(); ++i)
        if (const auto* record = GetRecord(i)) {
            m_nIcons += record->m_hIcon ? 1 : 0;
            m_nCaptions += record->m_bIsCaption ? 1 : 0;
        }
}

void CZynListBox::CopyTo(CZynListBox& other, UINT flags)
{
    if (!(flags & CopyItems))
        return;
    // A sorted list may put an item at another index than before, so selection, anchor and caret
    // are translated from old places to new ones.
    ItemPlaces places;
    for (int i = 0; i < GetCount(); ++i) {
        const int fresh = other.AddString(GetItemText(i));
        places.Add(fresh);
        const auto* record = GetRecord(i);
        if (record && other.IsOwnerDraw()) {
            auto copy = std::make_unique<CZynListBoxItemData>(*record);
            // The icons, texts and states of the record are copied in any case; the caller's own
            // value goes along only on request.
            if (!(flags & CopyItemData))
                copy->m_dwData = 0;
            // The pointer must be stored past OnSetItemData, which would take it for the caller's
            // value. The record is released to the new list once the system has accepted it.
            if (other.CallSystem(LB_SETITEMDATA, WPARAM(fresh), LPARAM(copy.get())) != LB_ERR)
                copy.release();
        } else if (flags & CopyItemData) {
            other.SetItemData(fresh, GetItemData(i));
        }
        other.SetItemHeight(fresh, UINT(GetItemHeight(i)));
    }
    if ((flags & CopySelection) && !(GetStyle() & LBS_NOSEL)) {
        // Several selections go over if both lists allow them. A new list with single selection
        // gets the current item, and one that goes from single to multiple starts with none.
        if (IsSelectionMultiple() && other.IsSelectionMultiple()) {
            for (int i = 0; i < GetCount(); ++i)
                if (GetSel(i) > 0)
                    other.SetSel(places.Of(i));
        } else if (!other.IsSelectionMultiple()) {
            other.SetCurSel(places.Of(GetCurSel()));
        }
    }
    other.SendMessage(LB_SETLOCALE, WPARAM(SendMessage(LB_GETLOCALE)));
    other.SetTopIndex(GetTopIndex());
    other.SetHorizontalExtent(GetHorizontalExtent());
    other.SetAnchorIndex(places.Of(GetAnchorIndex()));
    other.SetCaretIndex(places.Of(GetCaretIndex()));
}
