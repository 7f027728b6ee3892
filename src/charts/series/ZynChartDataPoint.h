#pragma once

// One point of a series: its values, texts and look, and where the last layout has put it.

#include <memory>

#include "charts/series/ZynChartSeriesFormat.h"
#include "graphics/ZynPointsArray.h"

class CZynChartShape3D;

struct CZynChartDataPoint {
    CZynChartDataPoint();
    CZynChartDataPoint(const CZynChartDataPoint& other);
    CZynChartDataPoint& operator=(const CZynChartDataPoint&) = delete;
    virtual ~CZynChartDataPoint();

    void CopyFrom(const CZynChartDataPoint& other);
    CZynChartValue GetValue(int valueIndex) const;
    void SetValue(const CZynChartValue& value, int valueIndex); // ends what an animation shows instead
    BOOL HasValues() const;
    // What an animation shows just now, else the values.
    const CZynChartValueArray& GetShownValues() const;
    CZynPoint GetScreenPoint(int which = 0) const;

    virtual CZynChartShape3D* GetShape3D() { return m_pShape3D.get(); }
    virtual const CString& GetCategoryName() const { return m_strCategoryName; }
    virtual void SetCategoryName(const CString& name) { m_strCategoryName = name; }
    virtual int GetColorIndex() const { return m_nColorIndex; }
    virtual void SetColorIndex(int index) { m_nColorIndex = index; }
    virtual BOOL IsLabelWrapped() const { return m_bLabelWrapped; }

    CZynChartValueArray m_arValues;
    CZynChartValueArray m_arScreenValues; // while an animation moves them
    CString m_strText;                    // of the data label, instead of the made one
    CString m_strDisplayName;             // in the legend
    CString m_strCategoryName;
    DWORD_PTR m_dwUserData = 0;
    BOOL m_bVisible = TRUE;
    int m_nColorIndex = -1;                           // -1: the series' own
    std::unique_ptr<CZynChartSeriesFormat> m_pFormat; // null: the series' own
    int m_nReserved = 0;

    // --- From the layout
    CZynRect m_rectScreen;
    CZynPointsArray m_arScreenPoints; // what they mean belongs to the kind of series
    std::unique_ptr<CZynChartShape3D> m_pShape3D;
    CZynRect m_rectAux1; // the legend's key
    CZynRect m_rectAux2; // the legend's label
    CZynRect m_rectAux3;

    // --- The data label
    int m_nLabelAngle = -1;               // -1: the format's
    double m_dblLabelDistance = ZynUnset; // unset: the format's
    BOOL m_bLabelEnabled = TRUE;          // FALSE: there was no room for it
    BOOL m_bLabelWrapped = FALSE;
    CZynRect m_rectLabel;
    CZynPoint m_ptLabelAnchor; // at the data point
    CZynPoint m_ptLabelBend;   // at the label
    CZynPoint m_ptLabelEnd;    // where the underline ends
};
