/*
 * Builds a chart with its axes and 3D diagram, takes it apart again, and carries its settings, its
 * scale and what it tells its owner window and screen readers. Setters store a value and call
 * SetDirty rather than draw. A change of dpi becomes a new m_szScaleRatio, which SetScaleRatio
 * hands on to formats, series, axes and objects. New colours end in OnAfterLayoutUpdate, which
 * also brings the related legends up to date.
 */
#include "charts/ZynChartVisualObject.h"

#include "charts/ZynChartDiagram3D.h"
#include "charts/axes/ZynChartAxisPolarX.h"
#include "charts/axes/ZynChartAxisPolarY.h"
#include "charts/axes/ZynChartAxisZ.h"
#include "charts/axes/ZynChartTernaryAxis.h"
#include "charts/legend/ZynChartLegendVisualObject.h"
#include "charts/objects/ZynChartObject.h"
#include "charts/series/ZynChartSeries.h"
#include "core/ZynMessages.h"
#include "drawing/NoColor.h"
#include "visual/ZynVisualContainer.h"

// Creation by runtime class calls the constructor without arguments, so the container has to keep
// its default of null.
IMPLEMENT_DYNCREATE(CZynChartVisualObject, CZynBaseVisualObject)

CZynChartVisualObject::CZynChartVisualObject(CZynVisualContainer* container)
{
    m_nDpi = 96; // its lengths are given so; the container or window tells what they are to become
    m_legendFormat.m_szContentPadding = {10, 10};
    m_titleFormat.CreateTextFormat(18);

    AddAxis(new CZynChartAxisX(ZynAxisX, SideBottom, this));
    AddAxis(new CZynChartAxisX(ZynAxisSecondaryX, SideTop, this));
    AddAxis(new CZynChartAxisY(ZynAxisY, SideLeft, this));
    AddAxis(new CZynChartAxisY(ZynAxisSecondaryY, SideRight, this));
    AddAxis(new CZynChartAxisZ(ZynAxisZ, SideDepthNear, this));
    AddAxis(new CZynChartAxisPolarY(ZynAxisPolarY, SideLeft, this));
    AddAxis(new CZynChartAxisPolarX(ZynAxisPolarX, SideBottom, this));
    AddAxis(new CZynChartTernaryAxis(ZynAxisTernaryA, SideRight, this));
    AddAxis(new CZynChartTernaryAxis(ZynAxisTernaryB, SideLeft, this));
    AddAxis(new CZynChartTernaryAxis(ZynAxisTernaryC, SideBottom, this));

    m_pDiagram3D = new CZynChartDiagram3D;
    m_pDiagram3D->SetChart(this);

    // Comes last, so that the container receives a chart that already has its axes and diagram.
    if (container)
        container->AddObject(this);
}

CZynChartVisualObject::~CZynChartVisualObject()
{
    // Has to come before CleanUp, which empties this list.
    for (CZynChartLegendVisualObject* legend : m_lstRelatedLegends)
        legend->Invalidate(); // in windows that stay
    CleanUp();
    // CleanUp has dealt with the chart's own series; whatever still follows it leaves here, while
    // the axes exist. LeaveChart must take the series out of the set, or the loop would not end,
    // and begin() is read anew because the set shrinks.
    while (!m_followers.empty())
        (*m_followers.begin())->LeaveChart();
    m_arAxes.clear();
    DeleteDiagram3D();
}

void CZynChartVisualObject::CleanUp()
{
    // Taken from the back and read anew each round, since every removal shortens the list.
    while (!m_lstRelatedLegends.empty())
        RemoveRelatedLegend(m_lstRelatedLegends.back());
    RemoveSeries(-1);
    RemoveAllAttachedObjects();
    RemoveAllChartObjects();
}

void CZynChartVisualObject::DeleteDiagram3D()
{
    // A diagram that the chart does not own stays, and so does the pointer to it. An owned one
    // leaves null behind, which makes a second call harmless.
    if (!m_bOwnsDiagram3D)
        return;
    delete m_pDiagram3D;
    m_pDiagram3D = nullptr;
}

// --- Settings

void CZynChartVisualObject::ShowChartTitle(BOOL show, BOOL overlap, BOOL redraw)
{
    m_bShowTitle = show;
    m_bTitleOverlap = overlap;
    SetDirty(TRUE, redraw);
}

void CZynChartVisualObject::SetChartTitle(LPCTSTR title, const CZynChartTextElementFormat* format, BOOL redraw)
{
    m_strChartTitle = title;
    // Null keeps the format that the title already has.
    if (format)
        m_titleFormat = *format;
    SetDirty(TRUE, redraw);
}

void CZynChartVisualObject::SetLegendPosition(int position, BOOL overlap, BOOL redraw)
{
    m_nLegendPosition = position;
    m_bLegendOverlap = overlap;
    SetDirty(TRUE, redraw);
}

void CZynChartVisualObject::ShowLegendBackground(BOOL show, BOOL redraw)
{
    m_bLegendBackground = show;
    SetDirty(TRUE, redraw);
}

void CZynChartVisualObject::ShowDataTable(BOOL show, const CZynChartDataTableFormat* format)
{
    m_bShowDataTable = show;
    // A format passed while hiding the table is ignored; the former one stays for the next time.
    if (show && format) {
        m_dataTableFormat = *format;
        // Remembers whose brush it is: OnAfterLayoutUpdate empties the alternate brush on a change
        // of colours unless the caller gave one.
        m_dataTableFormat.m_bUserAlternateBrush = !format->m_brAlternate.IsFullyEmpty();
    }
    SetDirty(TRUE);
}

void CZynChartVisualObject::SetColors(int themeKind, BOOL visualManagerColors)
{
    m_theme.m_bVisualManagerColors = visualManagerColors;
    m_theme.Build(themeKind);
    m_theme.SetOpacity(m_theme.m_dblOpacity);
    OnAfterLayoutUpdate();
}

void CZynChartVisualObject::OnAfterLayoutUpdate()
{
    ResetSeriesShapes3D();
    if (!m_dataTableFormat.m_bUserAlternateBrush)
        m_dataTableFormat.m_brAlternate.Empty();
    // A chart without states, or with an index outside the list, skips this: with three states
    // only 0 to 2 pass.
    if (m_nCurrentState >= 0 && m_nCurrentState < int(m_arStates.size()))
        CZynChartColors::CopyColors(m_theme, m_arStates[m_nCurrentState], TRUE);
    UpdateRelatedLegends();
    SetDirty(TRUE); // a kept picture has the old colours
}

// --- Scale

void CZynChartVisualObject::SetScaleRatio(const CZynSize& previous)
{
    if (IsChart3D() && m_pDiagram3D)
        m_pDiagram3D->m_szMargins = {};
    // Each part gets the whole ratio, not the step from the previous one, so m_szScaleRatio must
    // be set before this method is called.
    m_titleFormat.SetScaleRatio(m_szScaleRatio);
    m_legendFormat.SetScaleRatio(m_szScaleRatio);
    m_plotAreaFormat.SetScaleRatio(m_szScaleRatio);
    m_chartAreaFormat.SetScaleRatio(m_szScaleRatio);
    m_dataTableFormat.SetScaleRatio(m_szScaleRatio);
    for (CZynChartSeries* series : GetAllSeries())
        series->SetScaleRatio(m_szScaleRatio);
    for (CZynChartAxis* axis : GetAxes())
        axis->SetScaleRatio(m_szScaleRatio);
    for (auto& object : m_lstChartObjects)
        object->SetScaleRatio(m_szScaleRatio);
    SetDirty(TRUE);
}

void CZynChartVisualObject::OnChangeDPI(UINT dpi)
{
    // Worked out before the base class hears of the new dpi, because it needs the old one: from 96
    // to 144 it is 1.5, and a ratio of 2 becomes 3.
    const double factor = double(dpi) / m_nDpi;
    CZynBaseVisualObject::OnChangeDPI(dpi);
    if (factor == 1)
        return;
    const CZynSize previous = m_szScaleRatio;
    m_szScaleRatio = {previous.cx * factor, previous.cy * factor};
    SetScaleRatio(previous);
    UpdateRelatedLegends(); // they have the fonts of the series
}

COLORREF CZynChartVisualObject::GetThemeColor(const CZynPoint& point, int kind)
{
    switch (kind) {
    case 1: return m_theme.GetBrush(ZynBrushPlotArea).GetColor().ToCOLORREF();
    case 2: return m_theme.GetBrush(ZynBrushObjectText).GetColor().ToCOLORREF();
    case 3: return m_theme.GetBrush(ZynBrushPlotAreaLine).GetColor().ToCOLORREF();
    }
    return NoColor;
}

// --- What others hear and read of the chart

CWnd* CZynChartVisualObject::GetNotificationWnd() const
{
    // Messages go to the owner of the window that shows the chart, not to that window; without a
    // live window there is nobody to tell.
    return m_pOwnerWnd && m_pOwnerWnd->GetSafeHwnd() ? m_pOwnerWnd->GetOwner() : nullptr;
}

void CZynChartVisualObject::NotifyOwner(UINT message, LPARAM parameter) const
{
    // SendMessage returns only when the receiver has finished, so its handler may already have
    // changed the chart when the caller goes on.
    if (CWnd* window = GetNotificationWnd())
        window->SendMessage(message, m_nId, parameter);
}

HRESULT CZynChartVisualObject::get_accName(VARIANT child, BSTR* name)
{
    if (!name)
        return E_INVALIDARG;
    // Only the chart itself has a name here; for a child the output stays untouched.
    if (child.vt != VT_I4 || child.lVal != CHILDID_SELF)
        return S_FALSE;
    // The title wins over the object's name, and a fixed word stands in when both are empty. The
    // caller has to free the string.
    const CString& text = !m_strChartTitle.IsEmpty() ? m_strChartTitle : m_strName;
    *name = (text.IsEmpty() ? CString(u"ChartControl") : text).AllocSysString();
    return S_OK;
}

HRESULT CZynChartVisualObject::get_accRole(VARIANT child, VARIANT* role)
{
    // The base class checks the arguments and fills the variant; the role is replaced only after
    // S_OK, so other results pass through unchanged.
    const HRESULT result = CZynBaseVisualObject::get_accRole(child, role);
    if (result == S_OK)
        role->lVal = ROLE_SYSTEM_CHART;
    return result;
}
