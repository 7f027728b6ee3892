// Where a dialog stood the last time.

#include "app/ZynWorkspace.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynDialogHost.h"
#include "core/ZynRegistry.h"
#include "dialogs/ZynDialogSupport.h"

BOOL CZynDialogSupport::BuildPlacementKey(LPCTSTR profile, CString& key) const
{
    if (!m_strPlacementKey.IsEmpty()) {
        key = m_strPlacementKey;
        return TRUE;
    }
    CString name;
    if (auto* dialog = DYNAMIC_DOWNCAST(CDialog, m_pOwner)) {
        LPCTSTR templateName = dialog->m_lpszTemplateName;
        if (!templateName)
            return FALSE;
        if (IS_INTRESOURCE(templateName))
            name.Format(u"%d", int(UINT_PTR(templateName)));
        else
            name = templateName;
    } else {
        name = CString(m_pOwner->GetRuntimeClass()->m_lpszClassName);
        if (name.IsEmpty() || name == u"CZynPropertySheet")
            return FALSE;
    }
    const CString path = GetWorkspace() ? GetRegistryPath(GetWorkspace()->GetRegistryBase(), profile) : CString();
    key.Format(u"%sZynDialog-%s", LPCTSTR(path), LPCTSTR(name));
    return TRUE;
}

BOOL CZynDialogSupport::SavePlacement(LPCTSTR profile)
{
    CString key;
    if (!m_bSavePlacement || !m_pOwner->GetSafeHwnd() || IsChild() || !BuildPlacementKey(profile, key))
        return FALSE;
    WINDOWPLACEMENT placement{};
    placement.length = sizeof placement;
    if (!m_pOwner->GetWindowPlacement(&placement))
        return FALSE;
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, FALSE);
    if (!registry.CreateKey(key))
        return FALSE;
    m_bPlacementRestored = FALSE;

    CRect rect(placement.rcNormalPosition); // counts from the work area
    const CRect monitor = CZynCommonTools::GetMonitorRectFromWindow(m_pOwner, FALSE);
    const CRect area = CZynCommonTools::GetMonitorRectFromWindow(m_pOwner, TRUE);
    rect.OffsetRect(area.TopLeft() - monitor.TopLeft());
    if (GetWorkspace() && GetWorkspace()->m_bUseCurrentWindowRect && !m_pOwner->IsZoomed() && !m_pOwner->IsIconic())
        m_pOwner->GetWindowRect(rect);
    return registry.Write(u"DPI", int(CZynCommonTools::GetDpiForWindow(m_pOwner))) &&
           registry.Write(u"WindowRect", rect) && registry.Write(u"Flags", int(placement.flags)) &&
           registry.Write(u"ShowCmd", int(placement.showCmd));
}

BOOL CZynDialogSupport::LoadPlacement(LPCTSTR profile)
{
    CString key;
    if (!m_bSavePlacement || m_bPlacementRestored || !m_pOwner->GetSafeHwnd() || IsChild() ||
        !BuildPlacementKey(profile, key))
        return FALSE;
    WINDOWPLACEMENT placement{};
    placement.length = sizeof placement;
    m_pOwner->GetWindowPlacement(&placement);
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    if (!registry.Open(key))
        return FALSE;
    int dpi = 0, flags = 0, show = SW_SHOWNORMAL;
    CRect rect;
    registry.Read(u"DPI", dpi);
    if (!registry.Read(u"WindowRect", rect) || !registry.Read(u"Flags", flags) || !registry.Read(u"ShowCmd", show))
        return FALSE;
    const UINT now = CZynCommonTools::GetDpiForWindow(m_pOwner);
    if (dpi > 0 && now > 0 && UINT(dpi) != now) { // the desktop may have had another scale the last time
        rect.right = rect.left + CZynCommonTools::ScaleByDpiRatio(rect.Width(), UINT(dpi), now);
        rect.bottom = rect.top + CZynCommonTools::ScaleByDpiRatio(rect.Height(), UINT(dpi), now);
    }
    CRect seen;
    if (seen.IntersectRect(rect, CZynCommonTools::GetMonitorRectFromPoint(rect.TopLeft())))
        placement.rcNormalPosition = rect;
    placement.showCmd = UINT(show);
    CZynDialogHost* host = GetHost();
    m_bPlacementRestored = host ? host->RestorePlacement(&placement) : SetPlacement(&placement);
    return TRUE;
}

BOOL CZynDialogSupport::SetPlacement(const WINDOWPLACEMENT* placement)
{
    if (m_bPlacementRestored)
        return TRUE;
    if (!m_pOwner->GetSafeHwnd())
        return FALSE;
    if (placement->showCmd != SW_SHOWNORMAL) {
        m_pOwner->SetWindowPlacement(placement);
        return TRUE;
    }
    // Without a layout the dialog has the size of its template.
    const CRect rect(placement->rcNormalPosition);
    m_pOwner->SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(),
                           SWP_NOZORDER | SWP_NOOWNERZORDER | (m_pLayout ? 0 : SWP_NOSIZE));
    return TRUE;
}
