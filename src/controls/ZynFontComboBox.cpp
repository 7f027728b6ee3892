/*
 * Enumerates the installed fonts and offers them in an owner-drawn combo box, with a picture of
 * the kind beside each name. AddFont filters what the system reports, Enumerate sorts it and drops
 * repeated names, and FillOwnList hands the descriptions over to the items. An item's data is a
 * heap object that the box owns and FreeItems deletes, unless the box is on a toolbar or has an
 * external list. Drawing, measuring and the selection read the descriptions through
 * GetDescription.
 */
#include "controls/ZynFontComboBox.h"

#include <algorithm>

#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynCommonTools.h"
#include "core/ZynResourceScope.h"
#include "core/ZynWindowGuard.h"
#include "drawing/ReadableColor.h"
#include "resources/drawing/Ids.h"

namespace
{

constexpr CSize KindSize(16, 15);

struct Enumeration {
    std::vector<std::unique_ptr<CZynFontDescription>> fonts;
    int fontTypes;
    BYTE pitchAndFamily;
};

// Called by EnumFontFamiliesEx, with the caller's Enumeration in lParam. It returns 1 for unwanted
// fonts too, as 0 would end the enumeration.
int CALLBACK AddFont(const LOGFONT* logFont, const TEXTMETRIC* metrics, DWORD type, LPARAM lParam)
{
    auto& enumeration = *reinterpret_cast<Enumeration*>(lParam);
    const auto* font = reinterpret_cast<const ENUMLOGFONTEX*>(logFont);
    const DWORD flags = reinterpret_cast<const NEWTEXTMETRICEX*>(metrics)->ntmTm.ntmFlags;
    auto fresh = std::make_unique<CZynFontDescription>();
    fresh->m_strName = logFont->lfFaceName;
    fresh->m_strScript = font->elfScript;
    fresh->m_nCharSet = logFont->lfCharSet;
    fresh->m_nPitchAndFamily = logFont->lfPitchAndFamily;
    fresh->m_nType = int(type) & 7;
    // These count as TrueType whatever type was reported. One reported as DEVICE_FONTTYPE (2)
    // becomes 4, so it passes a TrueType filter and GetKindImage goes by its outline.
    if (flags & (NTM_PS_OPENTYPE | NTM_TT_OPENTYPE | NTM_TYPE1))
        fresh->m_nType = TRUETYPE_FONTTYPE;
    fresh->m_nOutline = (flags & NTM_PS_OPENTYPE ? CZynFontDescription::PostScriptOpenType : 0) |
                        (flags & NTM_TT_OPENTYPE ? CZynFontDescription::TrueTypeOpenType : 0) |
                        (flags & NTM_TYPE1 ? CZynFontDescription::Type1 : 0);

    const BOOL vertical = logFont->lfFaceName[0] == u'@'; // for texts from top to bottom
    // One common bit of pitch and family is enough: with a filter of FIXED_PITCH (1), 0x31 is kept
    // and 0x22 dropped. DEFAULT_PITCH is 0 and so takes all.
    const BOOL wanted = (fresh->m_nType & enumeration.fontTypes) && logFont->lfCharSet != MAC_CHARSET &&
                        (enumeration.pitchAndFamily == 0 || (logFont->lfPitchAndFamily & enumeration.pitchAndFamily)) &&
                        !(vertical && ::GetSystemMetrics(SM_DBCSENABLED));
    if (wanted)
        enumeration.fonts.push_back(std::move(fresh));
    return 1;
}

}

CZynFontDescription::CZynFontDescription(const CZynFontDescription& other)
    : CObject(), m_strName(other.m_strName), m_strScript(other.m_strScript), m_nCharSet(other.m_nCharSet),
      m_nPitchAndFamily(other.m_nPitchAndFamily), m_nType(other.m_nType), m_nOutline(other.m_nOutline)
{
}

std::vector<std::unique_ptr<CZynFontDescription>> CZynFontDescription::Enumerate(int fontTypes, BYTE charSet,
                                                                                 BYTE pitchAndFamily)
{
    Enumeration enumeration{{}, fontTypes, pitchAndFamily};
    LOGFONT logFont = {};
    logFont.lfCharSet = charSet;
    CClientDC dc(nullptr);
    ::EnumFontFamiliesExW(dc, &logFont, &AddFont, LPARAM(&enumeration), 0);

    // A face comes once for each script; the first one counts.
    auto& fonts = enumeration.fonts;
    // The sort must be stable to keep the scripts of a face in the order they came, and it brings
    // equal names together, which unique needs.
    std::ranges::stable_sort(fonts, [](auto& a, auto& b) { return a->m_strName.Compare(b->m_strName) < 0; });
    const auto repeated = std::ranges::unique(fonts, [](auto& a, auto& b) { return a->m_strName == b->m_strName; });
    fonts.erase(repeated.begin(), repeated.end());
    // The move is needed: fonts is a reference to a member, and a vector of unique_ptr can't be
    // copied.
    return std::move(fonts);
}

void CZynFontDescription::ListFaces(CComboBox& box)
{
    for (const auto& font : Enumerate(DEVICE_FONTTYPE | RASTER_FONTTYPE | TRUETYPE_FONTTYPE, DEFAULT_CHARSET, 0)) {
        if (font->m_strName.Left(1) != u"@")
            box.AddString(font->m_strName);
    }
}

void CZynFontDescription::LoadKindImages(CZynImageStrip& images, CWnd* window)
{
    const CZynResourceScope scope;
    // The strip may hold scaled pictures from an earlier call, so scale and size go back to those
    // of the resource before loading.
    images.Clear();
    images.m_dScale = 1.0;
    images.m_sizeImage = KindSize;
    images.Load(IDR_FONT_KINDS);
    CZynCommonTools::GetScaledImageSize(images, window);
}

int CZynFontDescription::GetKindImage() const
{
    if (m_nType & DEVICE_FONTTYPE)
        return 0;
    if (!(m_nType & TRUETYPE_FONTTYPE))
        return -1;
    // The outline bits are tried in this order, and 1 is left for plain TrueType. Raster fonts
    // have returned -1 above.
    return m_nOutline & PostScriptOpenType ? 2 : m_nOutline & TrueTypeOpenType ? 3 : m_nOutline & Type1 ? 4 : 1;
}

BOOL CZynFontDescription::CreateSampleFont(CFont* usual, CFont& font) const
{
    LOGFONT logFont = {};
    if (!CZynFontComboBox::m_bDrawUsingFont || m_nCharSet == SYMBOL_CHARSET || !usual || !usual->GetLogFont(&logFont))
        return FALSE;
    CZynCommonTools::CopyString(logFont.lfFaceName, LF_FACESIZE, m_strName);
    if (m_nCharSet != DEFAULT_CHARSET)
        logFont.lfCharSet = m_nCharSet;
    // A negative height measures the characters, a positive one the cell, so both grow away from
    // zero: -12 becomes -16, and 16 becomes 20.
    logFont.lfHeight += logFont.lfHeight < 0 ? -4 : 4;
    return font.CreateFontIndirect(&logFont);
}

// --- The combo box

IMPLEMENT_DYNAMIC(CZynFontComboBox, CZynComboBox)

BEGIN_MESSAGE_MAP(CZynFontComboBox, CZynComboBox)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_CONTROL_REFLECT_EX(CBN_SELENDOK, &CZynFontComboBox::OnSelEndOk)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynFontComboBox::OnDpiChanged)
END_MESSAGE_MAP()

int CZynFontComboBox::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynComboBox::OnCreate(createStruct) == -1)
        return -1;
    FillOwnList();
    return 0;
}

void CZynFontComboBox::PreSubclassWindow()
{
    CZynComboBox::PreSubclassWindow();
    COMBOBOXINFO info = {};
    info.cbSize = sizeof(info);
    if (SystemInfo().GetComboBoxInfo(m_hWnd, &info) && info.hwndList) // else OnCreate comes for it
        FillOwnList();
}

void CZynFontComboBox::OnDestroy()
{
    // Has to happen while the window still exists, as the descriptions can be reached just through
    // its items.
    FreeItems();
    m_KindImages.Clear(); // the next window may have another scale
    CZynComboBox::OnDestroy();
}

// Before the window exists the filter is merely stored, and FillOwnList uses it on creation. Later
// calls fill the list anew, which invalidates pointers from GetSelectedFont.
BOOL CZynFontComboBox::Setup(int fontTypes, BYTE charSet, BYTE pitchAndFamily)
{
    if (m_bOnToolBar || m_bExternalList)
        return FALSE;
    m_nFontTypes = fontTypes;
    m_nCharSet = charSet;
    m_nPitchAndFamily = pitchAndFamily;
    if (GetSafeHwnd())
        FillOwnList();
    return TRUE;
}

void CZynFontComboBox::FillOwnList()
{
    m_bOnToolBar = GetParent() && GetParent()->IsKindOf(RUNTIME_CLASS(CZynToolBar));
    if (m_bOnToolBar || m_bExternalList)
        return;
    FreeItems();
    for (auto& font : CZynFontDescription::Enumerate(m_nFontTypes, m_nCharSet, m_nPitchAndFamily)) {
        // FindStringExact ignores case, so it also catches names that differ in case alone, which
        // Enumerate keeps apart.
        if (FindStringExact(-1, font->m_strName) != CB_ERR)
            continue;
        // The item takes the description over once it has been added; if AddString fails, the
        // unique_ptr still deletes it.
        if (const int index = AddString(font->m_strName); index >= 0)
            SetItemData(index, DWORD_PTR(font.release()));
    }
}

void CZynFontComboBox::FreeItems()
{
    if (m_bOnToolBar || m_bExternalList)
        return;
    // GetDescription gives the item's own object. The GetItemData of this class would make a copy,
    // and the original would stay behind.
    for (int i = 0; i < GetCount(); ++i)
        delete GetDescription(i);
    ResetContent();
}

// The beginning of a name, typed above the open list, stands for the font that the list has found.
BOOL CZynFontComboBox::OnSelEndOk()
{
    CString typed;
    GetWindowText(typed);
    // Searches just when nothing is selected: "Cour" finds the first name that begins so, in
    // either case.
    const int found = GetCurSel() < 0 && !typed.IsEmpty() ? FindString(-1, typed) : -1;
    if (found < 0 || SetCurSel(found) < 0)
        return FALSE;
    const CZynWindowGuard guard(this);
    // SetCurSel sends no notification, so the parent is told here. Its handler may destroy this
    // box, hence the guard; TRUE then ends the handling of the reflected message.
    GetParent()->SendMessage(WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(), CBN_SELCHANGE), LPARAM(m_hWnd));
    return guard.IsGone(); // else the parent hears of the end, too
}

const CZynFontDescription* CZynFontComboBox::GetDescription(int index) const
{
    if (index < 0 || index >= GetCount())
        return nullptr;
    return reinterpret_cast<const CZynFontDescription*>(CComboBox::GetItemData(index));
}

const CZynFontDescription* CZynFontComboBox::GetSelectedFont() const
{
    return GetDescription(GetCurSel());
}

// Needs the whole name, though not its case, and doesn't notify the parent.
BOOL CZynFontComboBox::SelectFont(LPCTSTR name)
{
    const int index = FindStringExact(-1, name);
    return index != CB_ERR && SetCurSel(index) != CB_ERR;
}

DWORD_PTR CZynFontComboBox::GetItemData(int index)
{
    const auto* font = GetDescription(index);
    return font ? DWORD_PTR(new CZynFontDescription(*font)) : 0;
}

int CZynFontComboBox::CompareItem(LPCOMPAREITEMSTRUCT compare)
{
    const auto* first = reinterpret_cast<const CZynFontDescription*>(compare->itemData1);
    const auto* second = reinterpret_cast<const CZynFontDescription*>(compare->itemData2);
    return first && second ? first->m_strName.Collate(second->m_strName) : 0;
}

// --- Look

void CZynFontComboBox::LoadImages()
{
    CZynFontDescription::LoadKindImages(m_KindImages, this);
}

void CZynFontComboBox::UpdateMetrics()
{
    CZynComboBox::UpdateMetrics();
    // The 4 matches what CreateSampleFont adds to the font height.
    RaiseItemHeight(CZynCommonTools::ScaleByDpi(KindSize.cy, this), m_bDrawUsingFont ? 4 : 0);
}

void CZynFontComboBox::DrawItem(LPDRAWITEMSTRUCT draw)
{
    if (m_KindImages.GetCount() == 0)
        LoadImages();
    CDC* dc = CDC::FromHandle(draw->hDC);
    const int saved = dc->SaveDC();
    const int index = int(draw->itemID);
    CRect rect = draw->rcItem;
    COLORREF textColor = dc->GetTextColor();
    if (!m_bOnToolBarFace)
        textColor = DrawItemBackground(dc, index, rect, (draw->itemState & ODS_SELECTED) != 0, FALSE);
    if (m_bDrawingInList && IsThemedDropDown())
        rect.left += CZynCommonTools::ScaleByDpi(6, this);
    // An itemID of -1, for no item, finds no description, so nothing but the background is drawn.
    if (const auto* description = GetDescription(index)) {
        dc->SetBkMode(TRANSPARENT);
        const int width = CZynCommonTools::ScaleByDpi(KindSize.cx, this);
        if (const int image = description->GetKindImage(); image >= 0)
            m_KindImages.DrawEx(dc, CRect(rect.left, rect.top, rect.left + width, rect.bottom), image,
                                CZynImageStrip::AlignCenter, CZynImageStrip::AlignCenter, CRect(0, 0, 0, 0),
                                draw->itemState & ODS_DISABLED ? 127 : 255);
        // The room for the picture is left even without one: 16 + 2 = 18 before scaling, the same
        // that MeasureItemWidth adds.
        rect.left += width + CZynCommonTools::ScaleByDpi(2, this);
        CFont font;
        if (description->CreateSampleFont(GetFaceFont(), font))
            dc->SelectObject(&font);
        dc->SetTextColor(textColor);
        if (m_bVisualManagerStyle)
            KeepTextReadable(dc, rect, !(draw->itemState & ODS_DISABLED));
        dc->DrawText(description->m_strName, rect, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
        DrawItemSeparator(dc, draw->rcItem, index);
        dc->RestoreDC(saved); // before the font goes
        return;
    }
    dc->RestoreDC(saved);
}

CSize CZynFontComboBox::MeasureItemWidth(CDC* dc, int index)
{
    const auto* description = GetDescription(index);
    CFont font;
    // Measured in the font that DrawItem uses, which is deselected again before it is destroyed.
    CFont* oldFont =
        description && description->CreateSampleFont(GetFaceFont(), font) ? dc->SelectObject(&font) : nullptr;
    CSize size = CZynComboBox::MeasureItemWidth(dc, index);
    if (oldFont)
        dc->SelectObject(oldFont);
    size.cx += CZynCommonTools::ScaleByDpi(KindSize.cx + 2, this);
    size.cy = std::max(size.cy, LONG(CZynCommonTools::ScaleByDpi(KindSize.cy, this)));
    return size;
}

LRESULT CZynFontComboBox::OnDpiChanged(WPARAM wParam, LPARAM lParam)
{
    const LRESULT result = CZynComboBox::OnDpiChanged(wParam, lParam);
    LoadImages();
    Invalidate();
    return result;
}

void CZynFontComboBox::OnLookChanged(LookChange change)
{
    CZynComboBox::OnLookChanged(change);
    if (change == ThemeChanged)
        LoadImages();
}
