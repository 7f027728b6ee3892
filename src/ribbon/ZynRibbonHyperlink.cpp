/*
 * Shows a link in the ribbon as underlined text, or as an icon in quick access toolbar copies and
 * in compact or intermediate panel rows. IsIconOnly chooses between the two, and size, drawing and
 * cursor follow it. A click opens the target through the shell, unless the element has an
 * original; then the base class handles the command. Copies carry the target along, and screen
 * readers get it as the element's value.
 */
#include "ribbon/ZynRibbonHyperlink.h"

#include "core/TranslatedText.h"
#include "core/ZynCommonTools.h"
#include "core/ZynDpiMetrics.h"
#include "drawing/Rects.h"
#include "drawing/ZynSelectors.h"
#include "resources/ribbon/Ids.h"
#include "ribbon/ZynRibbonBar.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonHyperlink, CZynRibbonButton)

CZynRibbonHyperlink::CZynRibbonHyperlink(UINT id, LPCTSTR text, LPCTSTR link, int simplifiedType, BOOL hideInFullMode)
    : CZynRibbonButton(id, text, -1, -1, FALSE, simplifiedType, hideInFullMode), m_strLink(link)
{
}

// --- The link

// The ribbon's description may come from outside, and the shell opens whatever it is given.
BOOL CZynRibbonHyperlink::OpenLink()
{
    const CString link = m_strLink; // the user may take the time to change the ribbon
    if (link.IsEmpty())
        return FALSE;
    // A URL opens at once; anything else is asked about first. No is the default button, so
    // pressing Enter by habit opens nothing.
    if (!CZynCommonTools::IsUrl(link)) {
        const CString question = FormatTranslatedText(IDS_ZYN_OPEN_FILE_LINK, link.GetString());
        if (AfxMessageBox(question, MB_YESNO | MB_ICONQUESTION | MB_DEFBUTTON2) != IDYES)
            return FALSE;
    }
    // ShellExecute reports success by a value above 32. A missing file, for instance, gives 2, and
    // OpenLink returns FALSE.
    constexpr INT_PTR LastFailure = 32;
    CWaitCursor wait;
    return INT_PTR(::ShellExecuteW(nullptr, nullptr, link, nullptr, nullptr, SW_SHOWNORMAL)) > LastFailure;
}

BOOL CZynRibbonHyperlink::SendCommand(BOOL post)
{
    return GetOriginal() ? CZynRibbonButton::SendCommand(post) : OpenLink();
}

// --- Size

BOOL CZynRibbonHyperlink::IsIconOnly() const
{
    return IsQATCopy() || IsInCompactPanelRow() || IsInIntermediatePanelRow();
}

CSize CZynRibbonHyperlink::GetImageSize(BOOL)
{
    // A text link reserves no room for a picture.
    if (!IsIconOnly())
        return CSize(0, 0);
    // These are sizes at 100%; at 150% they become 30 and 24.
    const int size = m_bSimplified ? 20 : 16;
    return ScaleSize(size, size);
}

CSize CZynRibbonHyperlink::GetLargeSize(CDC* dc)
{
    if (IsIconOnly())
        return CZynRibbonButton::GetSmallSize(dc);
    // Kept in the member because OnDraw indents the text by it in menus.
    m_sizeMargin = GetDefaultMargins();
    CString text = m_strText;
    // OnDraw makes the same replacement, so the measured text is the one drawn.
    ReplaceShortcutText(text);
    const CSize content = dc->GetTextExtent(text);
    // A text of 80 by 15 with margins of 4 and 3 and no padding needs 88 by 21.
    return CSize(content.cx + 2 * m_sizeMargin.cx + m_sizePadding.cx,
                 content.cy + 2 * m_sizeMargin.cy + m_sizePadding.cy);
}

// --- Drawing

void CZynRibbonHyperlink::DrawImage(CDC* dc, BOOL, CRect rect)
{
    const CWnd* host = GetParentWnd();
    CZynDpiMetrics* metrics = CZynCommonTools::GetDpiMetrics(host);
    // The flag that picks 20 or 16 in GetImageSize picks the icon here, and the two must agree.
    HICON icon = metrics->GetLinkIcon(m_bSimplified ? CZynDpiMetrics::Medium : CZynDpiMetrics::Small);
    if (icon)
        CZynCommonTools::DrawIconAligned(dc, icon, rect, CZynCommonTools::AlignCenter, CZynCommonTools::AlignCenter,
                                         host, IsDisabled());
}

void CZynRibbonHyperlink::OnDraw(CDC* dc)
{
    if (m_rect.IsRectEmpty())
        return;
    if (IsIconOnly()) {
        CZynRibbonButton::OnDraw(dc);
        return;
    }
    const CZynRibbonBar* bar = GetOwnerRibbonBar();
    CFont* font = bar ? bar->GetUnderlineFont() : nullptr;
    CRect rect = Shrunk(m_rect, 1);
    UINT format = DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX;
    // In a menu the text starts at the left margin, in line with other entries; elsewhere it is
    // centred.
    if (IsMenuMode())
        rect.DeflateRect(m_sizeMargin.cx, 0);
    else
        format |= DT_CENTER;
    CString text = m_strText;
    ReplaceShortcutText(text);
    {
        // An element without a ribbon bar has no font from there and takes the one for its parent
        // window. The block ends the selector's life before the badge is drawn.
        CZynFontSelector selector(*dc, font ? font : CZynCommonTools::GetUnderlineFont(GetParentWnd()));
        DrawElementText(dc, text, rect, format, Theme().GetRibbonHyperlinkColor(this));
    }
    if (HasBadge())
        DrawBadge(dc, CZynCommonTools::AlignRect(m_rect, GetBadgeSize(), CZynCommonTools::AlignRight,
                                                 CZynCommonTools::AlignNear));
    if (IsFocused())
        DrawFocusFrame(dc, m_rect);
}

HCURSOR CZynRibbonHyperlink::GetCursor() const
{
    // Null means no cursor of its own: just an enabled text link shows the hand.
    return IsIconOnly() || IsDisabled() ? nullptr : CZynCommonTools::GetDpiMetrics(GetParentWnd())->GetHandCursor();
}

// --- Copies and screen readers

void CZynRibbonHyperlink::CopyFrom(const CZynBaseRibbonElement& other)
{
    CZynRibbonButton::CopyFrom(other);
    // Another kind of element has no link to give, so the present one stays.
    if (const auto* link = DYNAMIC_DOWNCAST(CZynRibbonHyperlink, &other))
        m_strLink = link->m_strLink;
}

BOOL CZynRibbonHyperlink::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    // The base class goes first, since the role, action, value and state set below replace what it
    // filled in.
    CZynRibbonButton::SetAccData(parent, data);
    data.m_nRole = ROLE_SYSTEM_LINK;
    data.m_strDefaultAction = u"Jump";
    data.m_strValue = m_strLink;
    // Assigned, not added, so state bits from the base class are dropped. A disabled link is never
    // reported as focused, and one with an empty rectangle, which OnDraw skips, counts as
    // invisible.
    data.m_nState = STATE_SYSTEM_LINKED;
    if (IsDisabled())
        data.m_nState |= STATE_SYSTEM_UNAVAILABLE;
    else if (IsHighlighted() || IsFocused())
        data.m_nState |= STATE_SYSTEM_FOCUSED;
    if (m_rect.IsRectEmpty())
        data.m_nState |= STATE_SYSTEM_INVISIBLE;
    return TRUE;
}
