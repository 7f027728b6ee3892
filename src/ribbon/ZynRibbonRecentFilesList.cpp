#include "ribbon/ZynRibbonRecentFilesList.h"

#include "app/ZynWinApp.h"
#include "app/ZynWorkspace.h"
#include "core/TranslatedText.h"
#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGdiPainter.h"
#include "resources/ribbon/Ids.h"
#include "ribbon/ElementLoop.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonPanelMenuBar.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonRecentFilesList, CZynRibbonButtonsGroup)
IMPLEMENT_DYNCREATE(CZynRecentFileLabel, CZynRibbonLabel)
IMPLEMENT_DYNCREATE(CZynRecentFileButton, CZynRibbonButton)

namespace
{

constexpr int RowMargin = 7; // above and below the text together

// "&1 Name.txt": the first ten have a key.
CString FormatItemText(int number, const CString& path)
{
    CString name = path;
    if (const int slash = std::max(path.ReverseFind(u'/'), path.ReverseFind(u'\\')); slash >= 0)
        name = path.Mid(slash + 1);
    name.Replace(u"&", u"&&");
    CString text;
    if (number < 9)
        text.Format(u"&%d %s", number + 1, LPCTSTR(name));
    else if (number == 9)
        text = u"1&0 " + name;
    else
        text = name;
    return text;
}

}

// --- The list

void CZynRibbonRecentFilesList::AddFile(const CString& path, UINT id, BOOL pinned)
{
    for (CZynBaseRibbonElement* item : Each(m_arItems))
        if (const auto* entry = DYNAMIC_DOWNCAST(CZynRecentFileButton, item); entry && entry->GetPath() == path)
            return;
    auto* entry = new CZynRecentFileButton(id, FormatItemText(GetCount() - 1, path), path);
    entry->m_bShowPin = m_bShowPins;
    entry->m_bPinned = pinned;
    AddButton(entry);
}

void CZynRibbonRecentFilesList::FillList()
{
    RemoveAll();
    AddButton(new CZynRecentFileLabel(m_strText));
    if (CZynWorkspace* workspace = m_bShowPins ? GetWorkspace() : nullptr) {
        const CStringArray& pinned = workspace->GetPinnedPaths(TRUE);
        for (INT_PTR i = 0; i < pinned.GetSize(); i++)
            AddFile(pinned[i], CZynRecentFileButton::PinnedFileCommand, TRUE);
    }
    for (int i = 0; i < GetRecentFileCount(); i++)
        if (const CString path = GetRecentFileName(i); !path.IsEmpty())
            AddFile(path, UINT(ID_FILE_MRU_FILE1 + i), FALSE);
}

int CZynRibbonRecentFilesList::GetEntryHeight(CDC* dc, CZynBaseRibbonElement* entry)
{
    entry->MeasureText(dc);
    const int height = entry->GetLargeSize(dc).cy;
    return height > 0 && m_bLargeEntries && m_bSimplified ? height + Scale(16) : height;
}

CSize CZynRibbonRecentFilesList::GetLargeSize(CDC* dc)
{
    int height = 4;
    for (CZynBaseRibbonElement* entry : Each(m_arItems))
        height += GetEntryHeight(dc, entry);
    return CSize(Scale(300), height);
}

void CZynRibbonRecentFilesList::OnRectChanged(CDC* dc)
{
    CZynBaseRibbonElement::OnRectChanged(dc);
    if (m_arItems.IsEmpty())
        FillList();
    int top = m_rect.top + 2;
    for (CZynBaseRibbonElement* entry : Each(m_arItems)) {
        entry->SetParentMenu(m_pParentMenu);
        const int height = m_rect.IsRectEmpty() ? 0 : GetEntryHeight(dc, entry);
        entry->m_rect = height > 0 ? CRect(m_rect.left + 1, top, m_rect.right - 1, top + height) : CRect(0, 0, 0, 0);
        top += height;
        entry->OnRectChanged(dc);
    }
}

void CZynRibbonRecentFilesList::OnDraw(CDC* dc)
{
    if (!m_rect.IsRectEmpty())
        for (CZynBaseRibbonElement* entry : Each(m_arItems))
            entry->OnDraw(dc);
}

BOOL CZynRibbonRecentFilesList::OnMenuKey(UINT ch)
{
    for (CZynBaseRibbonElement* item : Each(m_arItems)) {
        auto* entry = DYNAMIC_DOWNCAST(CZynRecentFileButton, item);
        const TCHAR mnemonic = entry ? CZynCommonTools::GetMnemonicChar(entry->GetText()) : TCHAR(0);
        if (!mnemonic || entry->IsDisabled() || towupper(wint_t(mnemonic)) != towupper(wint_t(ch)))
            continue;
        entry->OnClick(entry->GetRect().TopLeft());
        return TRUE;
    }
    return FALSE;
}

void CZynRibbonRecentFilesList::CopyFrom(const CZynBaseRibbonElement& other)
{
    CZynRibbonButtonsGroup::CopyFrom(other);
    if (const auto* source = DYNAMIC_DOWNCAST(CZynRibbonRecentFilesList, &other)) {
        m_bShowPins = source->m_bShowPins;
        m_bLargeEntries = source->m_bLargeEntries;
    }
}

// --- Its heading

CSize CZynRecentFileLabel::GetLargeSize(CDC* dc)
{
    if (m_strText.IsEmpty())
        return CSize(0, 0);
    return CSize(CZynRibbonLabel::CalcMediumSize(dc).cx, CZynCommonTools::GetTextHeight(GetParentWnd()) + RowMargin);
}

void CZynRecentFileLabel::OnDraw(CDC* dc)
{
    if (m_rect.IsRectEmpty() || m_strText.IsEmpty())
        return;
    CRect rect = m_rect;
    rect.DeflateRect(Scale(8), 0);
    CFont* bold = CZynCommonTools::GetBoldFont(GetParentWnd());
    CFont* before = bold ? dc->SelectObject(bold) : nullptr;
    DrawElementText(dc, GetShownText(), rect, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
    if (before)
        dc->SelectObject(before);
    rect = m_rect;
    rect.top = rect.bottom - 1;
    Theme().DrawRibbonSeparator(dc, rect, TRUE);
}

// --- A file

CZynRecentFileButton::CZynRecentFileButton(UINT id, LPCTSTR text, const CString& path)
    : CZynRibbonButton(id, text), m_strPath(path)
{
    m_bLoadToolTip = m_bReplaceShortcutText = m_bShortcutInToolTip = FALSE;
}

CRect CZynRecentFileButton::GetPinRect()
{
    CRect rect = m_rect;
    rect.left = rect.right - GetMenuAreaWidth();
    return m_bShowPin ? rect : CRect(0, 0, 0, 0);
}

int CZynRecentFileButton::GetMenuAreaWidth()
{
    return m_bShowPin ? int(Theme().GetMenuImageSize().cx) + Scale(16) : 0;
}

CSize CZynRecentFileButton::GetLargeSize(CDC* dc)
{
    MeasureText(dc);
    return CSize(m_sizeText.cx + 2 * Scale(RowMargin) + GetMenuAreaWidth(),
                 CZynCommonTools::GetTextHeight(GetParentWnd()) + RowMargin);
}

CString CZynRecentFileButton::GetToolTipText()
{
    if (m_bShowPin && m_bPinHot)
        return LoadTranslatedText(m_bPinned ? IDS_ZYN_UNPIN_FILE : IDS_ZYN_PIN_FILE);
    return m_strPath;
}

COLORREF CZynRecentFileButton::OnFillBackground(CDC* dc)
{
    return m_bShowPin ? Theme().FillRecentFileButton(dc, this, m_bLightGlyph) : CZynRibbonButton::OnFillBackground(dc);
}

void CZynRecentFileButton::OnDrawBorder(CDC* dc)
{
    if (m_bShowPin)
        Theme().DrawRecentFileButtonBorder(dc, this);
    else
        CZynRibbonButton::OnDrawBorder(dc);
}

void CZynRecentFileButton::OnDraw(CDC* dc)
{
    if (m_rect.IsRectEmpty())
        return;
    CZynDpiContextScope dpi(GetParentWnd());
    CRect inner = m_rect;
    inner.DeflateRect(1, 1);
    CZynValueScope shown(m_rect, inner);
    CZynValueScope whole(m_bMenuHot, m_bHighlighted); // with the pin
    m_bLightGlyph = !CZynGdiPainter::IsDarkColor(dc->GetTextColor());
    const COLORREF color = OnFillBackground(dc);
    CRect text = m_rect;
    text.left += Scale(RowMargin);
    text.right -= m_bShowPin ? GetMenuAreaWidth() : Scale(RowMargin);
    DrawElementText(dc, m_strText, text, DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS, color);
    if (m_bShowPin)
        Theme().DrawPinGlyph(dc, GetPinRect(), m_bPinned, !m_bLightGlyph, m_bPinHot, m_bPressed, FALSE);
    OnDrawBorder(dc);
}

void CZynRecentFileButton::OnMouseMoveOver(CPoint point)
{
    CZynRibbonButton::OnMouseMoveOver(point);
    if (const BOOL onPin = GetPinRect().PtInRect(point); std::exchange(m_bPinHot, onPin) != onPin) {
        if (m_pParentMenu)
            m_pParentMenu->PopTooltip();
        Redraw();
    }
}

BOOL CZynRecentFileButton::OnMouseButtonDown(CPoint point)
{
    return GetPinRect().PtInRect(point) || CZynRibbonButton::OnMouseButtonDown(point);
}

BOOL CZynRecentFileButton::OnMouseButtonUp(CPoint point)
{
    if (!GetPinRect().PtInRect(point))
        return CZynRibbonButton::OnMouseButtonUp(point);
    m_bPinned = !m_bPinned;
    if (CZynWorkspace* workspace = GetWorkspace())
        workspace->SetPinned(TRUE, m_strPath, m_bPinned);
    Redraw();
    return TRUE;
}

BOOL CZynRecentFileButton::SendCommand(BOOL post)
{
    if (m_nID != PinnedFileCommand || !AfxGetApp())
        return CZynRibbonButton::SendCommand(post);
    CZynRibbonBar* bar = GetOwnerRibbonBar();
    if (post && AfxGetSafeHwnd(bar))
        bar->OpenPinnedFile(m_strPath);
    else
        AfxGetApp()->OpenDocumentFile(m_strPath);
    return TRUE;
}

void CZynRecentFileButton::CopyFrom(const CZynBaseRibbonElement& other)
{
    CZynRibbonButton::CopyFrom(other);
    if (const auto* source = DYNAMIC_DOWNCAST(CZynRecentFileButton, &other)) {
        m_bShowPin = source->m_bShowPin;
        m_bPinned = source->m_bPinned;
        m_strPath = source->m_strPath;
    }
}
