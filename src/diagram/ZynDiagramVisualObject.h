#pragma once
// What lives in a diagram: it has a number, places where connectors end, and texts that the user edits where they
// stand.

#include "diagram/ZynDiagramTextDataObject.h"
#include "diagram/ZynDiagramTypes.h"

class CZynDiagramVisualContainer;

class CZynDiagramVisualObject : public CZynBaseVisualObject
{
    DECLARE_DYNCREATE(CZynDiagramVisualObject)

public:
    explicit CZynDiagramVisualObject(CZynVisualContainer* container = nullptr);
    ~CZynDiagramVisualObject() override;

    CZynDiagramVisualContainer* GetDiagramContainer() const; // null in other containers
    const CZynDiagramItemId& GetItemId() const { return m_id; }
    void SetItemId(const CZynDiagramItemId& id) { m_id = id; } // before it is added

    void SetOutlineBrush(const CZynBrush& brush);

    // What descriptions keep of derived items: the name by which their diagram makes them, and markup of their own.
    virtual BOOL SetCustomProps(const CString& text) { return TRUE; }
    virtual void GetCustomProps(CString& name, CString& text);

    // --- Anchors

    virtual void RecalcAnchorPoints();
    virtual UINT HitTestAnchors(const CZynPoint& point); // inside it is the middle; ZynAnchorNone: outside
    UINT HitTestAnchorTable(const CZynPoint& point) const;
    BOOL GetAnchorPoint(UINT anchor, CZynPoint& point, BOOL tracked) const; // tracked: where it is being dragged to
    CZynDiagramConnectionPoint GetConnectionPoint(UINT anchor, const CZynPoint* other = nullptr) const;
    virtual BOOL ShowAnchorDot(UINT anchor) const { return anchor > 2; }

    // --- Connectors

    virtual void AddConnectionRef(UINT anchor, const CZynDiagramItemId& connector);
    virtual void RemoveConnectionRef(UINT anchor, const CZynDiagramItemId& connector);
    virtual void NotifyConnectors(BOOL redraw); // they follow
    virtual void OnAddedToDiagram(CZynDiagramVisualContainer* container) {}
    virtual void DetachConnectors(CZynDiagramVisualContainer* container);
    BOOL HasConnectionsAt(UINT anchor) const;
    BOOL GetConnectorsAt(UINT anchor, std::vector<CZynDiagramItemId>& connectors) const;
    void GetConnectors(std::vector<CZynDiagramItemId>& connectors) const; // one for each end

    // A handle of a connector's own, besides its points.
    virtual BOOL IsTrackingExtraHandle() const { return FALSE; }
    virtual BOOL TrackExtraHandle(const CZynPoint& point) { return FALSE; }

    // --- Texts. Items with several of them number the parts as they like.

    int AddTextData(const CString& text, const CZynColor& color); // -1: it was refused
    CZynDiagramTextDataObject* GetTextDataAt(int index) const;
    virtual const CZynTextFormat& GetDefaultTextFormat() const;
    virtual void SetTextFormat(const CZynTextFormat& format);
    virtual int HitTestTextPart(const CZynPoint& point) { return WholeText; }
    virtual BOOL GetTextRect(int part, CZynRect& rect);
    virtual CZynDiagramTextDataObject* GetTextData(int part) { return GetTextDataAt(0); }
    virtual CZynSize GetDefaultSize(CZynGraphicsManager* manager, const CZynSize& margins);
    virtual CZynSize GetTextMargins(const CZynSize& text) { return {}; } // what a shape needs around it
    static double GetTextInset(const CZynBaseVisualObject* object) { return ScaleDoubleByDpi(object, 2); }

    // --- Editing a text

    virtual BOOL BeginInplaceEdit(const CZynPoint& point);
    virtual BOOL ResetEditIndex();
    virtual BOOL ValidateEditText();
    virtual BOOL StoreEditText();
    virtual BOOL CanEditText(int part) { return TRUE; }
    virtual void OnTextChanged(int part) {}
    void FitEditToLines(); // the edit box shows all that is written
    CWnd* GetEditWnd() const { return m_pEdit; }
    int GetEditedPart() const { return m_nEditedPart; }

    void SetRect(const CZynRect& rect, BOOL redraw = FALSE) override; // without a width or height it fits the texts
    void OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes) override;
    CZynBaseVisualObject* CreateCopy() const override;
    void CopyFrom(const CZynBaseVisualObject& other) override;
    void SetScaleRatio(const CZynSize& previous) override;
    void SetContainerFlag(int flag) override { m_bScaleTexts = flag != 0; }
    BOOL IsSameDPI(UINT dpi) const override;
    void OnChangeDPI(UINT dpi) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override; // without a name its first text is read

    CZynBrush m_brOutline; // of connectors the line
    CZynBrush m_brShadow;
    double m_dblLineWidth = 1;
    CZynStrokeStyle m_strokeStyle;

protected:
    enum { WholeText = 2 };

    virtual CWnd* CreateInplaceEdit(const CRect& rect, const CZynDiagramTextDataObject& text, BOOL& setText);
    virtual void DestroyInplaceEdit();
    virtual void GetEditRect(CZynRect& rect) const;
    virtual void UpdateEditFont();
    virtual void DrawConnectedAnchors(CZynGraphicsManager* manager);
    void ZoomText(CZynDiagramTextDataObject& text, double ratio);
    double GetDrawnLineWidth() const { return m_dblLineWidth * GetScale(); }

    std::map<UINT, CZynPoint> m_anchors;

private:
    CZynRect FitToTexts(CZynRect rect);

    CZynDiagramItemId m_id;
    std::vector<CZynDiagramConnectionRef> m_refs;
    int m_nEditedPart = -1;
    CWnd* m_pEdit = nullptr; // owned
    CFont m_fontEdit;
    BOOL m_bScaleTexts = TRUE; // they follow the zoom
};

// Something to measure texts with: the window's own manager, or one for this purpose alone.
class CZynDiagramMeasureContext
{
public:
    explicit CZynDiagramMeasureContext(CWnd* window);
    CZynGraphicsManager* GetManager() const { return m_manager; }

private:
    std::unique_ptr<CZynGraphicsManager> m_own;
    CZynGraphicsManager* m_manager;
};
