#include "bars/toolbars/ZynToolbarButton.h"

#include "core/ZynAccessible.h"
#include "drawing/ZynImageStrip.h"

IMPLEMENT_SERIAL(CZynToolbarButton, CObject, VERSIONABLE_SCHEMA | 1)
IMPLEMENT_SERIAL(CZynToolbarLabel, CZynToolbarButton, VERSIONABLE_SCHEMA | 1)
IMPLEMENT_DYNAMIC(CZynToolbarComboBoxButton, CZynToolbarButton)
IMPLEMENT_DYNAMIC(CZynToolbarEditBoxButton, CZynToolbarButton)

CZynToolbarButton::CZynToolbarButton(UINT id, int image, LPCTSTR text, BOOL userImage, BOOL locked)
    : m_bUserButton(userImage), m_nID(id), m_strText(text), m_nImage(image), m_bLocked(locked)
{
}

CZynToolbarLabel::CZynToolbarLabel(UINT id, LPCTSTR text) : CZynToolbarButton(id, NoImage, text)
{
    m_bText = TRUE;
}

void CZynToolbarLabel::OnDraw(CDC* dc, const CRect& rect, CZynImageStrip*, BOOL horz, BOOL, BOOL, BOOL, BOOL)
{
    UINT style = m_nStyle;
    m_nStyle &= ~Disabled;
    CZynToolbarButton::OnDraw(dc, rect, nullptr, horz, FALSE, FALSE, FALSE, FALSE);
    m_nStyle = style;
}

CSize CZynToolbarLabel::OnCalculateSize(CDC* dc, const CSize& sizeDefault, BOOL horz)
{
    return m_strText.IsEmpty() ? CSize(0, 0) : CZynToolbarButton::OnCalculateSize(dc, sizeDefault, horz);
}
