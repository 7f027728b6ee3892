// A container's colour themes, and its colours in the application's theme.

#include "core/ZynSystemInfo.h"
#include "core/ZynWindowGuard.h"
#include "drawing/ZynGdiPainter.h"
#include "theme/ZynVisualManager.h"
#include "visual/ZynBaseVisualObject.h"
#include "visual/ZynVisualContainer.h"

// --- Themes. State i of every object belongs to theme i.

void CZynVisualContainer::StoreColorTheme(CZynVisualContainerColorTheme& theme) const
{
    // Only these brushes and the bars' colours belong to a theme; selection, grid and underlay
    // stay the same in all of them. The horizontal bar speaks for both, as ApplyColorTheme gives
    // the two the same colours.
    theme.outline = m_brOutline;
    theme.fill = m_brFill;
    theme.scrollBars = m_barHorz.m_colors;
    theme.scrollBars.Complete();
}

void CZynVisualContainer::ApplyColorTheme(const CZynVisualContainerColorTheme& theme)
{
    m_brOutline = theme.outline;
    m_brFill = theme.fill;
    for (CZynVisualScrollBar* bar : {&m_barHorz, &m_barVert}) {
        bar->m_colors = theme.scrollBars;
        bar->m_colors.Complete();
    }
}

int CZynVisualContainer::AddColorTheme(int base, LPCTSTR name)
{
    // The present look becomes theme 0, so the first call returns 1. No theme is current yet:
    // m_nCurrentTheme changes only in SetColorTheme.
    if (m_themes.empty()) {
        StoreColorTheme(m_themes.emplace_back());
        m_themes.back().name = u"Default";
    }
    if (base < 0 || base >= int(m_themes.size()))
        base = 0;
    m_themes.push_back(CZynVisualContainerColorTheme(m_themes[base]));
    m_themes.back().name = name;
    // The new theme is counted already: the first one added without a name is called "Theme 2",
    // after "Default".
    if (m_themes.back().name.IsEmpty())
        m_themes.back().name.Format(u"Theme %d", int(m_themes.size()));
    // Objects get their state in the same step, or their numbers would no longer match those of
    // the themes.
    for (CZynBaseVisualObject* object : m_arObjects)
        object->AddState(base);
    return int(m_themes.size()) - 1;
}

BOOL CZynVisualContainer::RemoveColorTheme(int index)
{
    // The theme in use can't be removed, so m_nCurrentTheme never loses what it points to.
    if (index < 0 || index >= int(m_themes.size()) || index == m_nCurrentTheme)
        return FALSE;
    for (CZynBaseVisualObject* object : m_arObjects)
        object->RemoveState(index);
    m_themes.erase(m_themes.begin() + index);
    // Later themes move down by one. If 3 is current and 1 is removed, the same theme is now 2.
    if (m_nCurrentTheme > index)
        --m_nCurrentTheme;
    return TRUE;
}

BOOL CZynVisualContainer::SetColorTheme(int index, BOOL redraw)
{
    if (index < 0 || index >= int(m_themes.size()))
        return FALSE;
    if (index != m_nCurrentTheme) {
        // What was changed by editing is kept in the theme that is left, before its brushes are
        // overwritten. Outside edit mode such changes are lost unless UpdateCurrentColorTheme was
        // called first.
        if (m_bEditMode && m_nCurrentTheme >= 0)
            StoreColorTheme(m_themes[m_nCurrentTheme]);
        ApplyColorTheme(m_themes[index]);
        m_nCurrentTheme = index;
        for (int i = 0; i < GetCount(); ++i)
            m_arObjects[i]->SetCurrentState(index, FALSE);
    }
    SetDirty(TRUE);
    if (redraw)
        Redraw();
    return TRUE;
}

BOOL CZynVisualContainer::SetColorThemeByName(LPCTSTR name, BOOL redraw)
{
    for (int i = 0; i < int(m_themes.size()); ++i) {
        // Case doesn't count. AddColorTheme allows equal names, and of those the lowest index is
        // taken.
        if (m_themes[i].name.CompareNoCase(name) == 0)
            return SetColorTheme(i, redraw);
    }
    return FALSE;
}

void CZynVisualContainer::UpdateCurrentColorTheme()
{
    if (m_nCurrentTheme < 0)
        return;
    StoreColorTheme(m_themes[m_nCurrentTheme]);
    for (CZynBaseVisualObject* object : m_arObjects)
        object->SaveCurrentState();
}

// --- The application's theme

void CZynVisualContainer::EnableVisualManagerColors(BOOL enable, BOOL redraw, BOOL applyToObjects)
{
    m_bVisualManagerColors = enable;
    // Without applyToObjects the loop ends before its first round, and only the container and its
    // bars change.
    for (int i = 0; applyToObjects && i < GetCount(); ++i)
        m_arObjects[i]->EnableVisualManagerColors(enable);
    for (CZynVisualScrollBar* bar : {&m_barHorz, &m_barVert})
        bar->SetStyle(enable ? CZynVisualScrollBar::Themed : CZynVisualScrollBar::Squared);
    if (enable) {
        // Reads m_bVisualManagerColors, which therefore has to be set by now. It takes the colours
        // from the theme and tells the objects and bars.
        OnChangeVisualManager();
    } else {
        // The brushes from before the theme were not kept, so switching off leaves both empty
        // instead of bringing them back.
        m_brFill.Empty();
        m_brOutline.Empty();
    }
    SetDirty(TRUE);
    if (redraw)
        Redraw();
}

void CZynVisualContainer::OnChangeVisualManager()
{
    if (m_bVisualManagerColors) {
        LOGBRUSH ground{};
        ::GetObjectW(Theme().GetDialogBackBrush(nullptr), sizeof ground, &ground);
        const COLORREF fill = ground.lbColor;
        m_brFill = CZynBrush(fill);
        m_brOutline = CZynBrush(SystemInfo().m_clrBarShadow);
        // The grid has to stand out from the fill: lines are lighter on a dark ground and slightly
        // darker on a light one.
        m_brGridLine = CZynBrush(CZynGdiPainter::IsDarkColor(fill) ? CZynGdiPainter::LighterColor(fill, 0.7)
                                                                   : CZynGdiPainter::DarkerColor(fill, 0.08));
    }
    const CZynWindowGuard guard(m_pOwnerWnd); // some repaint at once, which asks owners
    for (int i = 0; i < GetCount(); ++i) {
        m_arObjects[i]->OnChangeVisualManager();
        // The container may have gone with its window, so nothing of it may be touched from here
        // on.
        if (guard.IsGone())
            return;
    }
    m_barHorz.OnChangeVisualManager();
    m_barVert.OnChangeVisualManager();
    if (m_bVisualManagerColors)
        SetDirty(TRUE);
    // The cached picture still shows the old colours, also where the container has none of the
    // theme itself.
    m_cache.Destroy();
}
