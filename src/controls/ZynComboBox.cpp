#include "controls/ZynComboBox.h"

#include <algorithm>

#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarComboBoxButton.h"
#include "controls/ItemPlaces.h"
#include "controls/ZynListBox.h"
#include "core/WindowNesting.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "theme/ZynVisualManager.h"

namespace
{

// Posted to itself
constexpr UINT RedrawLater = 0x7E9;
constexpr UINT RestoreTextLater = 0x7EA;
enum RedrawMode : WPARAM { RedrawOutside, RedrawAll, RedrawList };

constexpr int CenteredText = 6;

int Scale(int value, const CWnd* window)
{
    return CZynCommonTools::ScaleByDpi(value, window);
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
ZYN_CONTROL_LOOK_MESSAGES()
ON_REGISTERED_MESSAGE(ZYLM_ENABLECONTROLTRANSLATION, &CZynComboBox::OnEnableTranslation)
ON_REGISTERED_MESSAGE(ZYLM_AFTER_CHANGE_UI_LANGUAGE, &CZynComboBox::OnAfterChangeLanguage)
ON_REGISTERED_MESSAGE(ZYLM_ROUNDED_CORNERS_ALLOWED, &CZynComboBox::OnRoundedCornersAllowed)
ON_REGISTERED_MESSAGE(ZYLM_IS_CONTROL_ACTIVE, &CZynComboBox::OnIsControlActive)
END_MESSAGE_MAP()

CZynComboBox::CZynComboBox()
{
    m_Images.EnableRTLMirror(FALSE);
}

CZynComboBox::~CZynComboBox() = default;

// --- Its parts

int CZynComboBox::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CComboBox::OnCreate(createStruct) == -1)
        return -1;
    Initialize();
    return 0;
}

void CZynComboBox::PreSubclassWindow()
{
    CComboBox::PreSubclassWindow();
    m_bDropped = m_bHighlighted = m_bCaptured = FALSE; // of the window before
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

// A themed dialog gives its combo boxes objects before the program does; the parts then are the first one's.
static CZynComboBox* GetFormerOwner(CZynComboBox& combo)
{
    COMBOBOXINFO info = {};
    info.cbSize = sizeof(info);
    SystemInfo().GetComboBoxInfo(combo, &info);
    auto* list = DYNAMIC_DOWNCAST(CZynDropDownListBox, CWnd::FromHandlePermanent(info.hwndList));
    return list && list->m_pCombo != &combo ? list->m_pCombo : nullptr;
}

void CZynComboBox::SubclassEdit()
{
    const BOOL needed = m_bVisualManagerStyle || m_bOnGlass || HasPrompt() || m_bCheckMode || m_bSelectExactOnClose;
    if (!GetSafeHwnd() || !needed || GetKind() == CBS_DROPDOWNLIST)
        return;
    if (!m_wndEdit.GetSafeHwnd()) {
        CZynComboBox* former = GetFormerOwner(*this);
        for (HWND hwnd = ::GetWindow(m_hWnd, GW_CHILD); hwnd; hwnd = ::GetWindow(hwnd, GW_HWNDNEXT)) {
            const CWnd* owner = CWnd::FromHandlePermanent(hwnd);
            if (!CZynCommonTools::IsWindowClass(CWnd::FromHandle(hwnd), u"Edit") ||
                (owner && !(former && owner == &former->m_wndEdit)))
                continue;
            m_wndEdit.SubclassWindow(hwnd);
            break;
        }
        if (!m_wndEdit.GetSafeHwnd())
            return;
        m_wndEdit.m_fnCompleteInline = [this](const CString& typed, CString& text) {
            return m_bSelectExactOnClose && GetKind() == CBS_DROPDOWN ? FindAutoCompleteItem(typed, text) : -1;
        };
        m_wndEdit.m_fnCompleted = [this](int item) { // before, the box took it for typing
            if (!m_bDropped)
                SetCurSel(item);
        };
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
    if (!SystemInfo().GetComboBoxInfo(m_hWnd, &info) || !info.hwndList ||
        (CWnd::FromHandlePermanent(info.hwndList) && !GetFormerOwner(*this)))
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
    const int mode = m_nThemedDropDown == AsLibrary ? m_nThemedDropDownDefault : m_nThemedDropDown;
    return mode == AsLibrary ? Theme().UseThemedComboDropDown(this) : mode == On;
}

BOOL CZynComboBox::IsAutoDroppedWidth() const
{
    return m_nAutoDroppedWidth == AsLibrary ? m_bAutoDroppedWidthDefault : m_nAutoDroppedWidth == On;
}

// --- Sizes

CFont* CZynComboBox::GetFaceFont() const
{
    CFont* font = GetFont();
    return font ? font : CZynCommonTools::GetRegularFont(this);
}

CSize CZynComboBox::GetImageSize()
{
    return m_hImageList || m_Images.GetCount() > 0 ? m_sizeImage : CSize(0, 0);
}

int CZynComboBox::GetItemHeight()
{
    const BOOL onToolBar = GetSafeHwnd() && GetParent() && GetParent()->IsKindOf(RUNTIME_CLASS(CZynToolBar));
    return m_nItemHeight - (onToolBar ? Scale(1, this) : 0);
}

void CZynComboBox::UpdateMetrics()
{
    const CZynDpiContextScope scope(this);
    m_nTextMargin = Scale(2, this);
    CFont* font = GetFont();
    if (font && font->GetSafeHandle() != CZynCommonTools::GetRegularFont(this)->GetSafeHandle()) {
        CClientDC dc(this);
        CFont* oldFont = dc.SelectObject(font);
        TEXTMETRIC metrics;
        dc.GetTextMetrics(&metrics);
        dc.SelectObject(oldFont);
        m_nItemHeight = metrics.tmHeight + Scale(4, this);
    } else {
        m_nItemHeight = CZynCommonTools::GetTextHeight(this);
    }
    if (const CSize size = GetImageSize(); size.cy > 0)
        m_nItemHeight = std::max(m_nItemHeight, int(size.cy) + 2 * m_nImageMargin);
    if (m_bCheckMode)
        m_nItemHeight = std::max(m_nItemHeight, int(Theme().GetCheckBoxSize().cy));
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
    const int height = std::max(int(measure.itemHeight), GetItemHeight());
    if (m_wndList.GetSafeHwnd())
        m_wndList.SetItemHeight(-1, UINT(height));
    else
        SetItemHeight(0, UINT(height));
    if (!GetParent() || !GetParent()->IsKindOf(RUNTIME_CLASS(CZynToolBar)))
        SetItemHeight(-1, UINT(height));
}

void CZynComboBox::AdjustDroppedWidth()
{
    int width = GetMaxItemWidth() + 2 * Scale(2, this) + (IsThemedDropDown() ? Scale(6, this) : 0);
    width = std::min(width, CZynCommonTools::GetMonitorRectFromWindow(this).Width());
    CRect rect;
    GetWindowRect(rect);
    if (rect.Width() < width)
        SetDroppedWidth(UINT(width));
}

int CZynComboBox::GetMaxItemWidth()
{
    if (m_nWidestItem != -1)
        return m_nWidestItem;
    int widest = 0;
    CClientDC dc(this);
    CFont* oldFont = dc.SelectObject(GetFaceFont());
    for (int i = 0; i < GetCount(); ++i)
        widest = std::max(widest, int(MeasureItemWidth(&dc, i).cx));
    dc.SelectObject(oldFont);
    if (widest > 0)
        widest += 2 * CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXEDGE) +
                  CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL);
    return m_nWidestItem = widest;
}

void CZynComboBox::ResetWidest()
{
    m_nWidestItem = GetCount() < MeasuredItems ? -1 : 0;
}

// --- What items have besides their text

CZynComboBox::ItemRecord* CZynComboBox::EnsureItemRecord(int index)
{
    if (index < 0)
        return nullptr;
    if (size_t(index) >= m_arRecords.size())
        m_arRecords.resize(size_t(index) + 1);
    auto& record = m_arRecords[size_t(index)];
    if (!record)
        record = std::make_unique<ItemRecord>();
    return record.get();
}

void CZynComboBox::DeleteItemRecords()
{
    m_arRecords.clear();
    m_nWidestItem = -1;
}

int CZynComboBox::GetItemImage(int index) const
{
    return index >= 0 && size_t(index) < m_arRecords.size() && m_arRecords[size_t(index)]
               ? m_arRecords[size_t(index)]->m_nImage
               : -1;
}

void CZynComboBox::SetItemImage(int index, int image)
{
    if (auto* record = EnsureItemRecord(index))
        record->m_nImage = image;
}

int CZynComboBox::GetItemIndent(int index) const
{
    if (index < 0 || size_t(index) >= m_arRecords.size())
        return -1;
    return m_arRecords[size_t(index)] ? m_arRecords[size_t(index)]->m_nIndent : 0;
}

void CZynComboBox::SetItemIndent(int index, int indent)
{
    if (auto* record = EnsureItemRecord(index))
        record->m_nIndent = indent;
    m_nWidestItem = -1;
}

BOOL CZynComboBox::HasItemSeparator(int index) const
{
    return index >= 0 && size_t(index) < m_arRecords.size() && m_arRecords[size_t(index)] &&
           m_arRecords[size_t(index)]->m_bSeparator;
}

void CZynComboBox::SetItemSeparator(int index, BOOL separator)
{
    if (auto* record = EnsureItemRecord(index))
        record->m_bSeparator = separator;
}

LRESULT CZynComboBox::OnAddItem(WPARAM, LPARAM)
{
    const LRESULT index = Default();
    if (index >= 0 && size_t(index) < m_arRecords.size())
        m_arRecords.emplace(m_arRecords.begin() + index);
    ResetWidest();
    return index;
}

LRESULT CZynComboBox::OnDeleteString(WPARAM wParam, LPARAM)
{
    const LRESULT result = Default();
    if (result != CB_ERR && wParam < m_arRecords.size())
        m_arRecords.erase(m_arRecords.begin() + INT_PTR(wParam));
    ResetWidest();
    return result;
}

LRESULT CZynComboBox::OnResetContent(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    DeleteItemRecords();
    return result;
}

BOOL CZynComboBox::TranslateItemText(int index, CString& text)
{
    if (!m_bTranslate || (GetStyle() & CBS_SORT))
        return FALSE;
    struct {
        int control;
        CZynComboBox* combo;
        int item;
    } context{GetDlgCtrlID(), this, index};
    return GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::ControlValue, &context);
}

// --- Prompts

void CZynComboBox::SetCueBanner(const CString& text, COLORREF clr, BOOL redraw)
{
    const BOOL changed = m_strCueBanner != text || m_clrCueBanner != clr;
    m_strCueBanner = text;
    m_clrCueBanner = clr;
    SubclassEdit();
    m_wndEdit.SetPrompt(text, clr, redraw);
    if (redraw && changed)
        RedrawFrame(0);
}

void CZynComboBox::SetSecondPrompt(const CString& text, COLORREF clr, BOOL redraw)
{
    const BOOL changed = m_strSecondPrompt != text || m_clrSecondPrompt != clr;
    m_strSecondPrompt = text;
    m_clrSecondPrompt = clr;
    SubclassEdit();
    m_wndEdit.SetErrorMessage(text, clr, redraw);
    if (redraw && changed)
        RedrawFrame(0);
}

void CZynComboBox::RemoveSecondPrompt()
{
    if (!m_strSecondPrompt.IsEmpty())
        SetSecondPrompt(CString());
}

BOOL CZynComboBox::IsTextEmpty()
{
    CString text;
    if (m_bCheckMode)
        GetCheckedText(text);
    else
        GetWindowText(text);
    return text.IsEmpty();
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
    if (message != CB_SETCURSEL || !m_bVisualManagerStyle) {
        const LRESULT result = CComboBox::WindowProc(message, wParam, lParam);
        if (message == WM_COMMAND && HIWORD(wParam) == EN_KILLFOCUS && m_hWnd && HasPrompt())
            SetHighlighted(FALSE); // the focus came here first, but leaves from the edit
        return result;
    }
    if (SystemInfo().m_bSkipEqualSelection && GetCurSel() == int(wParam))
        return LRESULT(int(wParam));
    const LRESULT result = CComboBox::WindowProc(message, wParam, lParam);
    RedrawFrame();
    return result;
}

LRESULT CZynComboBox::OnSelectString(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    if (result != CB_ERR && GetKind() == CBS_DROPDOWNLIST)
        RedrawFrame();
    return result;
}

int CZynComboBox::FindAutoCompleteItem(const CString& prefix, CString& text)
{
    const int index = prefix.IsEmpty() ? -1 : FindString(-1, prefix);
    text.Empty();
    if (index >= 0)
        GetLBText(index, text);
    return index;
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
        CString text;
        GetWindowText(text);
        if (const int index = FindStringExact(-1, text); index >= 0)
            SetCurSel(index);
    }
    RedrawFrame();
    return FALSE;
}

BOOL CZynComboBox::OnSelEndCancel()
{
    if (m_bDropped && m_bRestoreSelectionOnCancel && GetKind() == CBS_DROPDOWNLIST)
        SetCurSel(m_nSelectionAtDrop); // this may come twice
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

BOOL CZynComboBox::PreTranslateMessage(MSG* msg)
{
    if (msg->message == WM_CONTEXTMENU && m_bDropped)
        return TRUE;
    if (msg->message == WM_KEYDOWN && m_bCheckMode && (m_bDropped || GetKind() == CBS_SIMPLE)) {
        const BOOL ctrl = ::GetKeyState(VK_CONTROL) < 0;
        const int item = m_wndList.GetSafeHwnd() ? m_wndList.GetCurSel() : -1;
        if (item >= 0 &&
            ((msg->wParam == VK_RETURN && ctrl) || (msg->wParam == VK_SPACE && (ctrl || !m_wndEdit.GetSafeHwnd())))) {
            m_wndList.ToggleCheck(item);
            return TRUE;
        }
    }
    return CComboBox::PreTranslateMessage(msg);
}

void CZynComboBox::OnKeyDown(UINT character, UINT repCnt, UINT flags)
{
    if (!SelectByTranslatedKey(character))
        CComboBox::OnKeyDown(character, repCnt, flags);
}

// The system looks for a typed letter among the texts as they were before their translation.
BOOL CZynComboBox::SelectByTranslatedKey(UINT character)
{
    const int count = GetCount();
    if (!m_bTextsTranslated || count < 2 || !(GetStyle() & CBS_HASSTRINGS))
        return FALSE;
    const TCHAR chKey = TCHAR(::MapVirtualKeyW(character, MAPVK_VK_TO_CHAR));
    if (chKey < u' ')
        return FALSE;
    CString key(chKey);
    key.MakeUpper();
    const int current = GetCurSel();
    for (int i = 1; i <= count; ++i) {
        const int item = (current + i) % count;
        CString text;
        GetLBText(item, text);
        TranslateItemText(item, text);
        if (text.Left(1).MakeUpper() != key)
            continue;
        SetCurSel(item);
        const int code = m_bDropped ? CBN_SELCHANGE : CBN_SELENDOK;
        GetParent()->SendMessage(WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(), code), LPARAM(m_hWnd));
        return TRUE;
    }
    return FALSE;
}

void CZynComboBox::SetHighlighted(BOOL highlighted)
{
    if (m_bHighlighted == highlighted)
        return;
    m_bHighlighted = highlighted;
    RedrawWindow(m_rectButton, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
}

void CZynComboBox::OnMouseMove(UINT flags, CPoint point)
{
    if (!(flags & (MK_LBUTTON | MK_MBUTTON | MK_RBUTTON)) && !m_bDropped) {
        const BOOL over = m_rectButton.PtInRect(point);
        if (over && !m_bCaptured)
            SetCapture();
        else if (!over && m_bCaptured)
            ReleaseCapture();
        m_bCaptured = over;
        SetHighlighted(over);
    }
    CComboBox::OnMouseMove(flags, point);
}

void CZynComboBox::OnLButtonDown(UINT flags, CPoint point)
{
    if (std::exchange(m_bCaptured, FALSE)) {
        ReleaseCapture();
        m_bHighlighted = FALSE;
        RedrawFrame();
    }
    CComboBox::OnLButtonDown(flags, point);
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

void CZynComboBox::OnSetFocus(CWnd* oldWnd)
{
    const CZynWindowGuard guard(this);
    CComboBox::OnSetFocus(oldWnd);
    if (!guard.IsAlive())
        return;
    if (!m_strSecondPrompt.IsEmpty() || (!m_strCueBanner.IsEmpty() && IsTextEmpty()))
        m_bHighlighted = TRUE;
    RedrawFrame();
}

void CZynComboBox::OnKillFocus(CWnd* newWnd)
{
    HWND hwnd = m_hWnd;
    CComboBox::OnKillFocus(newWnd);
    if (!::IsWindow(hwnd))
        return;
    if (HasPrompt())
        m_bHighlighted = FALSE;
    if (m_bVisualManagerStyle || HasPrompt())
        RedrawFrame();
}

// --- Look

void CZynComboBox::RedrawFrame(UINT flags)
{
    if (GetSafeHwnd())
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_FRAME | RDW_UPDATENOW | flags);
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
    if (CWnd* parent = GetParent()) {
        parent->ScreenToClient(rect);
        parent->RedrawWindow(rect);
    }
    if (wParam != RedrawOutside)
        RedrawFrame();
    return 0;
}

LRESULT CZynComboBox::OnSetText(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    if (m_bVisualManagerStyle)
        RedrawFrame();
    return result;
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
    const LRESULT result = Default();
    if (!m_hWnd)
        return result;
    const BOOL hasFont = GetFont() != nullptr; // then the new one has done it, but for the height beside a plain list
    if (!hasFont)
        UpdateMetrics();
    if (!hasFont || !m_wndList.GetSafeHwnd())
        UpdateItemHeight();
    return result;
}

void CZynComboBox::OnLookChanged(LookChange change)
{
    switch (change) {
    case StyleChanged:
        SubclassEdit();
        SubclassList();
        break;
    case GlassChanged:
        SubclassEdit();
        m_wndEdit.m_bOnGlass = m_bOnGlass;
        break;
    case ThemeChanged:
        if (m_wndEdit.GetSafeHwnd())
            m_wndEdit.SendMessage(ZYLM_CHANGEVISUALMANAGER);
        if (m_wndList.GetSafeHwnd())
            m_wndList.SendMessage(ZYLM_CHANGEVISUALMANAGER);
        break;
    default: break;
    }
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

LRESULT CZynComboBox::OnRoundedCornersAllowed(WPARAM, LPARAM)
{
    return GetKind() != CBS_SIMPLE;
}

LRESULT CZynComboBox::OnIsControlActive(WPARAM, LPARAM)
{
    return GetKind() != CBS_SIMPLE && GetDroppedState(); // whose list is always open
}

// --- Another window in its place

void CZynComboBox::CopyTo(CZynComboBox& other, UINT flags)
{
    ItemPlaces places;
    if (flags & CZynListBox::CopyItems) {
        for (int i = 0; i < GetCount(); ++i) {
            CString text;
            GetLBText(i, text);
            const int fresh = other.AddString(text);
            places.Add(fresh);
            if (size_t(i) < m_arRecords.size() && m_arRecords[size_t(i)] && other.EnsureItemRecord(fresh))
                other.m_arRecords[size_t(fresh)] = std::move(m_arRecords[size_t(i)]);
            if (flags & CZynListBox::CopyItemData)
                other.SetItemData(fresh, GetItemData(i));
            other.SetItemHeight(fresh, UINT(CComboBox::GetItemHeight(i)));
        }
    }
    if (flags & CZynListBox::CopySelection) {
        CString text;
        GetWindowText(text);
        if (GetCurSel() >= 0)
            other.SetCurSel(places.Of(GetCurSel()));
        else
            other.SetWindowText(text);
    }
    other.SendMessage(CB_SETLOCALE, WPARAM(SendMessage(CB_GETLOCALE)));
    other.SetTopIndex(GetTopIndex());
    other.SetHorizontalExtent(GetHorizontalExtent());
    other.SetExtendedUI(GetExtendedUI());
    if (GetDroppedWidth() != m_nInitialDroppedWidth)
        other.SetDroppedWidth(UINT(GetDroppedWidth()));
}

BOOL CZynComboBox::RecreateWithStyle(DWORD remove, DWORD add, UINT flags)
{
    DWORD style = add | (GetStyle() & ~remove);
    if (style == GetStyle())
        return FALSE;
    style |= WS_VSCROLL;
    if ((style & 3) == CBS_SIMPLE)
        style |= CBS_NOINTEGRALHEIGHT;

    CWnd* parent = GetParent();
    CWnd* previous = GetWindow(GW_HWNDPREV);
    const BOOL hadFocus = HasFocusWithin(m_hWnd);
    CRect rect;
    GetDroppedControlRect(rect);
    parent->ScreenToClient(rect);
    const BOOL isSeen = parent->IsWindowVisible(); // painting that comes back would show a hidden one
    if (isSeen)
        parent->SetRedraw(FALSE);

    BOOL created;
    {
        CZynComboBox other;
        other.m_bVisualManagerStyle = FALSE;
        created = other.CreateEx(GetExStyle(), u"COMBOBOX", nullptr, style, rect, parent, UINT(GetDlgCtrlID()));
        if (created) {
            other.SetFont(GetFont(), FALSE);
            CopyTo(other, flags);
            std::vector<std::unique_ptr<ItemRecord>> records;
            if (flags & CZynListBox::CopyItems)
                records = std::move(other.m_arRecords);
            m_wndEdit.UnsubclassWindow();
            m_wndList.UnsubclassWindow();
            DestroyWindow();
            other.m_wndEdit.UnsubclassWindow();
            other.m_wndList.UnsubclassWindow();
            SubclassWindow(other.UnsubclassWindow());
            m_arRecords = std::move(records);
        }
    }
    if (created) {
        SetWindowPos(previous ? previous : &wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
        if (hadFocus && (flags & CZynListBox::KeepFocus))
            SetFocus();
        OnRecreated();
    }
    if (isSeen) {
        parent->SetRedraw(TRUE);
        parent->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW | RDW_ALLCHILDREN);
    }
    return created;
}
