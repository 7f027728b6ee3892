// What is drawn over the chart, and the legends that show it.

#include <algorithm>

#include "charts/ZynChartVisualObject.h"
#include "charts/legend/ZynChartLegendVisualObject.h"
#include "charts/objects/ZynChartObject.h"
#include "charts/series/ZynChartSeries.h"

// --- Chart objects

void CZynChartVisualObject::AddChartObject(CZynChartObject* object, BOOL redraw)
{
    if (!object)
        return;
    // The list holds smart pointers, so from this line the chart owns the object and destroys it
    // when the entry goes. The caller must not delete it or add the same pointer again.
    m_lstChartObjects.emplace_back(object);
    object->m_pChart = this;
    object->SetScaleRatio(m_szScaleRatio);
    object->SetThumbnailMode(m_bThumbnail, m_dblThumbnailFontFactor);
    SetDirty(TRUE, redraw);
}

void CZynChartVisualObject::RemoveChartObject(CZynChartObject* object, BOOL redraw)
{
    const auto found = std::find_if(m_lstChartObjects.begin(), m_lstChartObjects.end(),
                                    [object](const auto& each) { return each.get() == object; });
    if (found == m_lstChartObjects.end())
        return;
    // The last hit is a plain pointer. It has to be cleared before the erase destroys the object,
    // or it would point at freed memory.
    if (m_lastHit.m_pObject == object)
        m_lastHit.m_pObject = nullptr;
    m_lstChartObjects.erase(found);
    SetDirty(TRUE, redraw);
}

void CZynChartVisualObject::RemoveAllChartObjects()
{
    m_lastHit.m_pObject = nullptr;
    // Destroys the objects one at a time, the last added first.
    while (!m_lstChartObjects.empty())
        m_lstChartObjects.pop_back();
    SetDirty(TRUE);
}

void CZynChartVisualObject::RemoveAllAttachedObjects()
{
    while (!m_lstAttachedObjects.empty())
        m_lstAttachedObjects.pop_back();
}

// --- Legends. Chart and legend each take the other out of their own list first, then tell it.

BOOL CZynChartVisualObject::AddRelatedLegend(CZynChartLegendVisualObject* legend)
{
    if (!legend ||
        std::find(m_lstRelatedLegends.begin(), m_lstRelatedLegends.end(), legend) != m_lstRelatedLegends.end())
        return FALSE;
    // The legend goes into the list before it is told, so a call from AddChart back into this
    // method would find it there, return FALSE and not go round again.
    m_lstRelatedLegends.push_back(legend);
    legend->AddChart(this, FALSE);
    return TRUE;
}

void CZynChartVisualObject::RemoveRelatedLegend(CZynChartLegendVisualObject* legend, BOOL redraw)
{
    const auto found = std::find(m_lstRelatedLegends.begin(), m_lstRelatedLegends.end(), legend);
    if (found != m_lstRelatedLegends.end()) {
        m_lstRelatedLegends.erase(found);
        legend->RemoveChart(this, redraw);
    }
    // Marks the chart dirty even if the legend was not in the list.
    SetDirty(TRUE, redraw);
}

// Writes down as text what the legends would show and tells them only if that text differs from
// the one of the last call. Something that a legend shows but that is missing from the text would
// not bring it up to date.
void CZynChartVisualObject::FollowWithLegends()
{
    if (m_lstRelatedLegends.empty())
        return;
    CString content;
    const auto add = [&](CZynChartSeries& series, int index) {
        CString name;
        // An index of -1 stands for the series as a whole, any other for one of its points.
        if (index < 0)
            series.GetName(name);
        else
            series.GetDataPointDisplayName(index, name);
        CZynChartSeriesBrushes brushes;
        const CZynChartSeriesFormat* format = series.GetColors(brushes, index);
        const CZynChartMarkerFormat marker = format ? format->m_markerFormat : CZynChartMarkerFormat();
        CString look;
        look.Format(u"%d %x %x %x %d %d %d ", series.m_chartCategory, brushes[ZynSeriesFill].GetColor().ToCOLORREF(),
                    brushes[ZynSeriesLine].GetColor().ToCOLORREF(), brushes[ZynSeriesMarker].GetColor().ToCOLORREF(),
                    marker.m_bShowMarker, marker.m_nMarkerShape, marker.m_nMarkerSize);
        content += look + name + u"\n";
    };
    for (CZynChartSeries* series : GetAllSeries()) {
        if (!series->IsInLegend())
            continue;
        if (!series->m_bLegendPerPoint)
            add(*series, -1);
        // The count is 0 for a series with a single entry, so each series gets either its one line
        // from above or a line for each visible point, not both.
        for (int i = 0, count = series->m_bLegendPerPoint ? series->GetLegendEntryCount() : 0; i < count; ++i)
            if (series->IsDataPointVisible(i))
                add(*series, i);
    }
    // exchange stores the new text and returns the old one, so comparing and remembering are one
    // step.
    if (std::exchange(m_strLegendContent, content) != content)
        UpdateRelatedLegends(FALSE);
}

void CZynChartVisualObject::UpdateRelatedLegends(BOOL withColors)
{
    for (CZynChartLegendVisualObject* legend : m_lstRelatedLegends) {
        legend->OnChartChanged(FALSE);
        // A legend can serve several charts, but takes its colours only from the one that its
        // GetChart names.
        if (withColors && legend->GetChart() == this)
            legend->UpdateColorsFromChart(TRUE, this);
        legend->Invalidate();
    }
}
