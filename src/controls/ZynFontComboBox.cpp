#include "controls/ZynFontComboBox.h"

#include <algorithm>

#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynResourceScope.h"
#include "resources/drawing/Ids.h"

namespace
{

constexpr CSize KindSize(16, 15);

struct Enumeration {
    std::vector<std::unique_ptr<CZynFontDescription>> fonts;
    int nFontTypes;
    BYTE nPitchAndFamily;
};

// Without a glyph, names still stand in one column.
int GetKindImage(const CZynFontDescription& font)
{
    if (font.m_nType & DEVICE_FONTTYPE)
        return 0;
    if (!(font.m_nType & TRUETYPE_FONTTYPE))
        return -1;
    return font.m_nOutline & CZynFontDescription::PostScriptOpenType ? 2
           : font.m_nOutline & CZynFontDescription::TrueTypeOpenType ? 3
           : font.m_nOutline & CZynFontDescription::Type1            ? 4
                                                                     : 1;
}

int CALLBACK AddFont(const LOGFONT* pLogFont, const TEXTMETRIC* pMetrics, DWORD dwType, LPARAM lParam)
{
    auto& enumeration = *reinterpret_cast<Enumeration*>(lParam);
    const auto* pFont = reinterpret_cast<const ENUMLOGFONTEX*>(pLogFont);
    const DWORD dwFlags = reinterpret_cast<const NEWTEXTMETRICEX*>(pMetrics)->ntmTm.ntmFlags;
    auto pNew = std::make_unique<CZynFontDescription>();
    pNew->m_strName = pLogFont->lfFaceName;
    pNew->m_strScript = pFont->elfScript;
    pNew->m_nCharSet = pLogFont->lfCharSet;
    pNew->m_nPitchAndFamily = pLogFont->lfPitchAndFamily;
    pNew->m_nType = int(dwType) & 7;
    if (dwFlags & (NTM_PS_OPENTYPE | NTM_TT_OPENTYPE | NTM_TYPE1))
        pNew->m_nType = TRUETYPE_FONTTYPE;
    pNew->m_nOutline = (dwFlags & NTM_PS_OPENTYPE ? CZynFontDescription::PostScriptOpenType : 0) |
                       (dwFlags & NTM_TT_OPENTYPE ? CZynFontDescription::TrueTypeOpenType : 0) |
                       (dwFlags & NTM_TYPE1 ? CZynFontDescription::Type1 : 0);

    const BOOL bVertical = pLogFont->lfFaceName[0] == u'@'; // for texts from top to bottom
    const BOOL bWanted =
        (pNew->m_nType & enumeration.nFontTypes) && pLogFont->lfCharSet != MAC_CHARSET &&
        (enumeration.nPitchAndFamily == 0 || (pLogFont->lfPitchAndFamily & enumeration.nPitchAndFamily)) &&
        !(bVertical && ::GetSystemMetrics(SM_DBCSENABLED));
    if (bWanted)
        enumeration.fonts.push_back(std::move(pNew));
    return 1;
}

}

CZynFontDescription::CZynFontDescription(const CZynFontDescription& other)
    : CObject(), m_strName(other.m_strName), m_strScript(other.m_strScript), m_nCharSet(other.m_nCharSet),
      m_nPitchAndFamily(other.m_nPitchAndFamily), m_nType(other.m_nType), m_nOutline(other.m_nOutline)
{
}

std::vector<std::unique_ptr<CZynFontDescription>> CZynFontDescription::Enumerate(int nFontTypes, BYTE nCharSet,
                                                                                 BYTE nPitchAndFamily)
{
    Enumeration enumeration{{}, nFontTypes, nPitchAndFamily};
    LOGFONT logFont = {};
    logFont.lfCharSet = nCharSet;
    CClientDC dc(nullptr);
    ::EnumFontFamiliesExW(dc, &logFont, &AddFont, LPARAM(&enumeration), 0);

    // A face comes once for each script; the first one counts.
    auto& fonts = enumeration.fonts;
    std::ranges::stable_sort(fonts, [](auto& a, auto& b) { return a->m_strName.Compare(b->m_strName) < 0; });
    const auto repeated = std::ranges::unique(fonts, [](auto& a, auto& b) { return a->m_strName == b->m_strName; });
    fonts.erase(repeated.begin(), repeated.end());
    return std::move(fonts);
}

// --- The combo box

IMPLEMENT_DYNAMIC(CZynFontComboBox, CZynComboBox)

BEGIN_MESSAGE_MAP(CZynFontComboBox, CZynComboBox)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynFontComboBox::OnDpiChanged)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynFontComboBox::OnChangeVisualManager)
END_MESSAGE_MAP()

int CZynFontComboBox::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CZynComboBox::OnCreate(lpCreateStruct) == -1)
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
    FreeItems();
    CZynComboBox::OnDestroy();
}

BOOL CZynFontComboBox::Setup(int nFontTypes, BYTE nCharSet, BYTE nPitchAndFamily)
{
    if (m_bOnToolBar || m_bExternalList)
        return FALSE;
    m_nFontTypes = nFontTypes;
    m_nCharSet = nCharSet;
    m_nPitchAndFamily = nPitchAndFamily;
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
    for (auto& pFont : CZynFontDescription::Enumerate(m_nFontTypes, m_nCharSet, m_nPitchAndFamily)) {
        if (FindStringExact(-1, pFont->m_strName) != CB_ERR)
            continue;
        if (const int nIndex = AddString(pFont->m_strName); nIndex >= 0)
            SetItemData(nIndex, DWORD_PTR(pFont.release()));
    }
}

void CZynFontComboBox::FreeItems()
{
    if (m_bOnToolBar || m_bExternalList)
        return;
    for (int i = 0; i < GetCount(); ++i)
        delete GetDescription(i);
    ResetContent();
}

const CZynFontDescription* CZynFontComboBox::GetDescription(int nIndex) const
{
    if (nIndex < 0 || nIndex >= GetCount())
        return nullptr;
    return reinterpret_cast<const CZynFontDescription*>(CComboBox::GetItemData(nIndex));
}

const CZynFontDescription* CZynFontComboBox::GetSelectedFont() const
{
    return GetDescription(GetCurSel());
}

BOOL CZynFontComboBox::SelectFont(LPCTSTR lpszName)
{
    const int nIndex = FindStringExact(-1, lpszName);
    return nIndex != CB_ERR && SetCurSel(nIndex) != CB_ERR;
}

DWORD_PTR CZynFontComboBox::GetItemData(int nIndex)
{
    const auto* pFont = GetDescription(nIndex);
    return pFont ? DWORD_PTR(new CZynFontDescription(*pFont)) : 0;
}

int CZynFontComboBox::CompareItem(LPCOMPAREITEMSTRUCT lpCompare)
{
    const auto* pFirst = reinterpret_cast<const CZynFontDescription*>(lpCompare->itemData1);
    const auto* pSecond = reinterpret_cast<const CZynFontDescription*>(lpCompare->itemData2);
    return pFirst && pSecond ? pFirst->m_strName.Collate(pSecond->m_strName) : 0;
}

// --- Look

void CZynFontComboBox::LoadImages()
{
    const CZynResourceScope scope;
    m_KindImages.Clear();
    m_KindImages.m_dScale = 1.0;
    m_KindImages.m_sizeImage = KindSize;
    m_KindImages.Load(IDR_FONT_KINDS);
    CZynCommonTools::GetScaledImageSize(m_KindImages, this);
}

void CZynFontComboBox::UpdateMetrics()
{
    CZynComboBox::UpdateMetrics();
    RaiseItemHeight(CZynCommonTools::ScaleByDpi(KindSize.cy, this), m_bDrawUsingFont ? 4 : 0);
}

BOOL CZynFontComboBox::CreateItemFont(const CZynFontDescription& description, CFont& font) const
{
    if (!m_bDrawUsingFont || description.m_nCharSet == SYMBOL_CHARSET)
        return FALSE; // nobody could read the name
    LOGFONT logFont = {};
    GetFaceFont()->GetLogFont(&logFont);
    CZynCommonTools::CopyString(logFont.lfFaceName, LF_FACESIZE, description.m_strName);
    if (description.m_nCharSet != DEFAULT_CHARSET)
        logFont.lfCharSet = description.m_nCharSet;
    logFont.lfHeight += logFont.lfHeight < 0 ? -4 : 4;
    return font.CreateFontIndirect(&logFont);
}

void CZynFontComboBox::DrawItem(LPDRAWITEMSTRUCT lpDraw)
{
    if (m_KindImages.GetCount() == 0)
        LoadImages();
    CDC* pDC = CDC::FromHandle(lpDraw->hDC);
    const int nSaved = pDC->SaveDC();
    const int nIndex = int(lpDraw->itemID);
    CRect rect = lpDraw->rcItem;
    COLORREF clrText = pDC->GetTextColor();
    if (!m_bOnToolBarFace)
        clrText = DrawItemBackground(pDC, nIndex, rect, (lpDraw->itemState & ODS_SELECTED) != 0, FALSE);
    if (m_bDrawingInList && IsThemedDropDown())
        rect.left += CZynCommonTools::ScaleByDpi(6, this);
    if (const auto* pFont = GetDescription(nIndex)) {
        pDC->SetBkMode(TRANSPARENT);
        const int nWidth = CZynCommonTools::ScaleByDpi(KindSize.cx, this);
        if (const int nImage = GetKindImage(*pFont); nImage >= 0)
            m_KindImages.DrawEx(pDC, CRect(rect.left, rect.top, rect.left + nWidth, rect.bottom), nImage,
                                CZynImageStrip::AlignCenter, CZynImageStrip::AlignCenter, CRect(0, 0, 0, 0),
                                lpDraw->itemState & ODS_DISABLED ? 127 : 255);
        rect.left += nWidth + CZynCommonTools::ScaleByDpi(2, this);
        CFont font;
        if (CreateItemFont(*pFont, font))
            pDC->SelectObject(&font);
        pDC->SetTextColor(clrText);
        pDC->DrawText(pFont->m_strName, rect, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
        DrawItemSeparator(pDC, lpDraw->rcItem, nIndex);
        pDC->RestoreDC(nSaved); // before the font goes
        return;
    }
    pDC->RestoreDC(nSaved);
}

CSize CZynFontComboBox::MeasureItemWidth(CDC* pDC, int nIndex)
{
    const auto* pFont = GetDescription(nIndex);
    CFont font;
    CFont* pOldFont = pFont && CreateItemFont(*pFont, font) ? pDC->SelectObject(&font) : nullptr;
    CSize size = CZynComboBox::MeasureItemWidth(pDC, nIndex);
    if (pOldFont)
        pDC->SelectObject(pOldFont);
    size.cx += CZynCommonTools::ScaleByDpi(KindSize.cx + 2, this);
    size.cy = std::max(size.cy, LONG(CZynCommonTools::ScaleByDpi(KindSize.cy, this)));
    return size;
}

LRESULT CZynFontComboBox::OnDpiChanged(WPARAM wParam, LPARAM lParam)
{
    const LRESULT lResult = CZynComboBox::OnDpiChanged(wParam, lParam);
    LoadImages();
    Invalidate();
    return lResult;
}

LRESULT CZynFontComboBox::OnChangeVisualManager(WPARAM wParam, LPARAM lParam)
{
    const LRESULT lResult = CZynComboBox::OnChangeVisualManager(wParam, lParam);
    LoadImages();
    return lResult;
}
