#pragma once
// One text of a diagram's item.

#include "graphics/ZynBrush.h"
#include "graphics/ZynRect.h"
#include "graphics/ZynTextFormat.h"
#include "visual/ZynVisualDataObject.h"

class CZynDiagramVisualObject;
class CZynGraphicsManager;

class CZynDiagramTextDataObject : public CZynVisualDataObject
{
    DECLARE_DYNCREATE(CZynDiagramTextDataObject)

public:
    explicit CZynDiagramTextDataObject(const CString& text = CString(),
                                       const CZynBrush& brush = CZynBrush(CZynColor(0, 0, 0)));

    virtual CString GetText() const { return m_strText; }
    virtual BOOL SetText(const CString& text, BOOL redraw = FALSE);
    virtual BOOL IsEditable(const CString& text) { return TRUE; } // FALSE: the user has to write something else
    void SetTextAndBrush(const CString& text, const CZynBrush& brush, BOOL redraw = FALSE);

    // An empty text is as high as a line. Where words wrap they do it in the item.
    virtual CZynSize GetTextSize(CZynGraphicsManager* manager, const CZynDiagramVisualObject* item) const;
    CZynSize MeasureForLayout(CZynGraphicsManager* manager, const CZynDiagramVisualObject* item) const;
    double GetLineExtent(CZynGraphicsManager* manager, double gap) const;
    virtual void Draw(CZynGraphicsManager* manager, const CZynRect& rect);

    void SetTextFormat(const CZynTextFormat& format);
    const CZynTextFormat& GetTextFormat() const;
    CZynTextFormat GetDrawnFormat() const; // for the resolution
    void ScaleFont(double ratio);          // 0: back to the size before it was kept
    void KeepFontSize() { m_fKeptFontSize = GetTextFormat().GetFontSize(); }

    CZynVisualDataObject* CreateCopy() const override;
    void CopyFrom(const CZynVisualDataObject& other) override;
    void OnChangeDPI(UINT dpi) override;

    CZynBrush m_brText;
    CZynPoint m_ptLayout; // where it stands in its item
    CZynSize m_szLayout;

private:
    void EnsureTextFormat() const;

    CString m_strText;
    mutable CZynTextFormat m_textFormat; // until it is asked for it may be unset
    float m_fKeptFontSize = 0;
    double m_dblFontSize = 0; // the zoomed one before it was rounded
    double m_dblTextScale = 1;
};
