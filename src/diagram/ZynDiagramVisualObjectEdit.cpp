// A text of an item is edited in an edit box over the place where it stands.

#include <algorithm>

#include "core/ZynWindowGuard.h"
#include "diagram/ZynDiagramVisualContainer.h"
#include "diagram/ZynDiagramVisualObject.h"

BOOL CZynDiagramVisualObject::BeginInplaceEdit(const CZynPoint& point)
{
    const int part = HitTestTextPart(point);
    const CZynDiagramTextDataObject* text = GetTextData(part);
    CZynRect rect;
    // All refusals come before the reset below, so a click that can't start an edit leaves an open
    // box alone.
    if (!text || !AfxGetSafeHwnd(m_pOwnerWnd) || !CanEditText(part) || !GetTextRect(part, rect))
        return FALSE;
    // Closes the earlier box without storing its text; a caller who wants to keep that calls
    // StoreEditText first.
    ResetEditIndex();
    GetEditRect(rect);

    // As high as the text, and where that stands.
    const double room = std::max(0.0, rect.Height() - text->m_szLayout.cy);
    const int alignment = text->GetTextFormat().GetParagraphAlignment();
    // The spare height goes below, above or half to each side. For a text 20 high in a rectangle
    // from 10 to 50, near gives 10 to 30, centre 20 to 40 and far 30 to 50.
    rect.top += alignment == ZynParagraphFar ? room : alignment == ZynParagraphCenter ? room / 2 : 0;
    rect.bottom -= alignment == ZynParagraphNear ? room : alignment == ZynParagraphCenter ? room / 2 : 0;

    rect = ToWindow(rect);
    // Mirroring reverses the order of the sides, so the old right edge becomes the new left one.
    if (m_pContainer && m_pContainer->m_bDrawingMirrored)
        rect = {m_pContainer->MirrorX(rect.right), m_pContainer->MirrorX(rect.left), rect.top, rect.bottom};
    rect.bottom += 2;
    BOOL setText = FALSE;
    m_pEdit = CreateInplaceEdit(rect, *text, setText);
    if (!m_pEdit)
        return FALSE;
    // Has to be set before the font and the height, as both look up their text by this part.
    m_nEditedPart = part;
    if (setText)
        m_pEdit->SetWindowText(text->GetText());
    UpdateEditFont();
    FitEditToLines();
    // The item may be gone after SetFocus, so m_pEdit can't be read then; the local pointer and
    // its guard don't depend on the item.
    CWnd* window = m_pEdit;
    const CZynWindowGuard guard(window);
    window->SetFocus(); // whoever loses it may remove the item, and the edit box with it
    if (!guard.IsAlive())
        return FALSE;
    if (auto* edit = DYNAMIC_DOWNCAST(CEdit, window))
        edit->SetSel(0, -1);
    return TRUE;
}

void CZynDiagramVisualObject::GetEditRect(CZynRect& rect) const
{
    const double inset = GetTextInset(this);
    // The order is left, right, top, bottom. With an inset of 2, sides at 10 and 110 become 12.5
    // and 108.5.
    rect = {rect.left + inset + 0.5, rect.right - inset + 0.5, rect.top + inset + 1, rect.bottom - inset + 1};
}

CWnd* CZynDiagramVisualObject::CreateInplaceEdit(const CRect& rect, const CZynDiagramTextDataObject& text,
                                                 BOOL& setText)
{
    const CZynTextFormat& format = text.GetTextFormat();
    const int alignment = format.GetTextAlignment();
    DWORD style = WS_CHILD | WS_VISIBLE | ES_AUTOVSCROLL;
    // A text with line breaks but no word wrap gets both styles: its lines stay apart and scroll
    // sideways instead of wrapping.
    style |= format.IsWordWrap() ? ES_MULTILINE : ES_AUTOHSCROLL;
    if (text.GetText().Find(u'\n') >= 0) // its lines would run together
        style |= ES_MULTILINE;
    style |= alignment == ZynTextTrailing ? ES_RIGHT : alignment == ZynTextCenter ? ES_CENTER : ES_LEFT;
    auto edit = std::make_unique<CEdit>();
    setText = TRUE;
    // On failure the object is freed here and the caller gets null; on success the caller owns it.
    return edit->Create(style, rect, m_pOwnerWnd, 1) ? edit.release() : nullptr;
}

void CZynDiagramVisualObject::UpdateEditFont()
{
    const CZynDiagramTextDataObject* text = m_pEdit ? GetTextData(m_nEditedPart) : nullptr;
    if (!text)
        return;
    LOGFONT font;
    text->GetDrawnFormat().ToLogFont(font);
    // A CFont must be empty before it takes a new handle. The box uses this font without copying
    // it, so it has to live as long as the box.
    m_fontEdit.DeleteObject();
    m_fontEdit.CreateFontIndirect(&font);
    m_pEdit->SetFont(&m_fontEdit);
}

void CZynDiagramVisualObject::FitEditToLines()
{
    const auto* edit = DYNAMIC_DOWNCAST(CEdit, m_pEdit);
    const CZynDiagramTextDataObject* text = edit ? GetTextData(m_nEditedPart) : nullptr;
    if (!text || !(edit->GetStyle() & ES_MULTILINE))
        return;
    CClientDC dc(m_pEdit);
    CFont* oldFont = dc.SelectObject(&m_fontEdit);
    TEXTMETRIC metrics{};
    dc.GetTextMetrics(&metrics);
    dc.SelectObject(oldFont);
    CRect rect;
    edit->GetWindowRect(rect);
    m_pOwnerWnd->ScreenToClient(rect);
    // The box grows but doesn't shrink. Three lines of 16 need 50 with the 2 extra, so a box 34
    // high lacks 16: centred text moves the top up by 8, far text by 16, near text not at all.
    const int missing = edit->GetLineCount() * int(metrics.tmHeight) + 2 - rect.Height();
    if (missing <= 0)
        return;
    const int alignment = text->GetTextFormat().GetParagraphAlignment();
    rect.top -= alignment == ZynParagraphFar ? missing : alignment == ZynParagraphCenter ? missing / 2 : 0;
    rect.bottom = rect.top + edit->GetLineCount() * int(metrics.tmHeight) + 2;
    m_pEdit->MoveWindow(rect);
    rect.InflateRect(2, 2); // a frame is drawn around it
    m_pOwnerWnd->InvalidateRect(rect);
}

void CZynDiagramVisualObject::DestroyInplaceEdit()
{
    // The pointer is cleared first, because destroying the window can send messages that lead back
    // here; a second call then finds nothing to do.
    CWnd* edit = std::exchange(m_pEdit, nullptr);
    if (!edit)
        return;
    edit->DestroyWindow();
    delete edit;
    m_fontEdit.DeleteObject();
}

BOOL CZynDiagramVisualObject::ResetEditIndex()
{
    m_nEditedPart = -1;
    DestroyInplaceEdit();
    return TRUE;
}

BOOL CZynDiagramVisualObject::ValidateEditText()
{
    CZynDiagramTextDataObject* text = m_pEdit ? GetTextData(m_nEditedPart) : nullptr;
    if (!text)
        return FALSE;
    CString written;
    m_pEdit->GetWindowText(written);
    return text->IsEditable(written);
}

BOOL CZynDiagramVisualObject::StoreEditText()
{
    CZynDiagramTextDataObject* text = m_pEdit && m_nEditedPart >= 0 ? GetTextData(m_nEditedPart) : nullptr;
    if (!text)
        return FALSE;
    CString written;
    m_pEdit->GetWindowText(written);
    // An unchanged text counts as stored, but nobody is notified. A refused one returns FALSE and
    // leaves the box open.
    if (written == text->GetText())
        return TRUE;
    if (!text->SetText(written))
        return FALSE;
    OnTextChanged(m_nEditedPart);
    if (CZynDiagramVisualContainer* container = GetDiagramContainer())
        container->NotifyItemChanged(this, m_nEditedPart);
    return TRUE;
}
