#pragma once
// A diagram: items and the connectors between them. It numbers them, keeps the ends of connectors at the items that
// they are attached to, lets the user drag these ends to other places, and edits texts where they stand.

#include <optional>

#include "core/InterruptedTyping.h"
#include "diagram/ZynDiagramTypes.h"
#include "visual/ZynVisualContainer.h"

class CZynDiagramConnector;
class CZynDiagramVisualObject;

// What ZYLM_DIAGRAM_ITEM_CHANGED brings. A second change before the message is read takes its place.
struct CZynDiagramItemChange {
    CZynDiagramVisualObject* item = nullptr; // null: it has gone meanwhile
    CZynDiagramItemId id;
    int part = -1; // of its texts
};

class CZynDiagramVisualContainer : public CZynVisualContainer
{
    DECLARE_DYNCREATE(CZynDiagramVisualContainer)

public:
    explicit CZynDiagramVisualContainer(CWnd* ownerWnd = nullptr);
    ~CZynDiagramVisualContainer() override;

    // --- Items. A number that an object brings is kept while it is free. What is no part of diagrams gets none.

    CZynDiagramItemId AddItem(CZynBaseVisualObject* item, BOOL autoDestroy = TRUE);
    CZynDiagramItemId AddConnector(CZynDiagramConnector* connector, BOOL autoDestroy = TRUE, BOOL noRescale = FALSE);
    void RemoveAllConnectors();
    CZynDiagramVisualObject* FindItem(const CZynDiagramItemId& id) const;
    CZynDiagramItemId NewItemId(int kind);
    // For descriptions; the caller's. This one knows the library's own classes.
    virtual CZynDiagramVisualObject* CreateCustomObject(const CString& name);

    // --- Attachment

    CZynPoint GetAnchorPosition(const CZynDiagramConnectionPoint& point, BOOL tracked) const;
    CZynDiagramConnectionPoint HitTestAnchor(const CZynPoint& point, BOOL skipSelected = FALSE,
                                             BOOL skipConnectors = TRUE);
    int HitTestConnectorPoint(const CZynPoint& point, CZynDiagramConnectionPoint& hit,
                              CZynDiagramConnector*& connector);
    BOOL IsAnchorItemSelected(const CZynDiagramConnectionPoint& point) const;
    void UpdateObjects(const std::vector<CZynDiagramItemId>& ids, BOOL redraw);
    virtual void OnConnectionPointChanged(const CZynDiagramConnectionPoint& point, const CZynDiagramItemId& connector,
                                          BOOL attach);
    virtual void DetachConnector(const CZynDiagramItemId& item, const CZynDiagramItemId& connector);

    // --- Editing texts

    virtual BOOL BeginInplaceEdit(CZynDiagramVisualObject* item, const CZynPoint& point); // FALSE: nothing to edit
    virtual BOOL EndInplaceEdit(BOOL store); // FALSE: what is written can't be stored
    virtual BOOL IsEditKey(UINT key, UINT repeat, UINT flags);
    virtual BOOL OnEditKey(const MSG& message); // TRUE: it is not for the edit box
    BOOL IsInplaceEditing() const { return m_pEdited != nullptr; }
    CZynDiagramVisualObject* GetEditedItem() const { return m_pEdited; }
    CWnd* GetInplaceEditWnd() const;
    // By a message, another document, or as it is saved: what is written is stored, and the user goes on afterwards.
    void InterruptEdit();
    void GoOnTyping(); // once he is back

    virtual void NotifyItemChanged(CZynDiagramVisualObject* item, int part);
    // The owner hears of it when all that moves together has done so.
    virtual void NotifyPosSizeChanged(CZynDiagramVisualObject* item, const CZynRect& previous);

    void OnPlaced() override;
    void RemoveAll() override;
    void RemoveFromSelection(CZynBaseVisualObject* object) override;
    void OnAddObject(CZynBaseVisualObject* object) override;
    void OnChangeDPI(UINT dpi) override;
    void OnDrawSelection(CZynGraphicsManager* manager) override;
    BOOL OnMouseDown(int button, const CZynPoint& point) override;
    void OnMouseUp(int button, const CZynPoint& point) override;
    void OnMouseMove(const CZynPoint& point) override;
    BOOL OnMouseDblClick(int button, const CZynPoint& point) override;
    BOOL OnMouseWheel(const CZynPoint& point, short delta) override;
    void OnMouseLeave() override;
    BOOL OnKeyboardDown(UINT key, UINT repeat, UINT flags) override;
    void OnScrollBar(CZynVisualScrollBar* bar, double delta) override;

    BOOL m_bEditOnDoubleClick = FALSE;
    BOOL m_bCenterItems = FALSE; // those that are as large as their texts stand about their place
    CZynSize m_szItemMargins{4, 4};
    CZynBrush m_brAttachedFill; // handles of ends that are attached
    CZynBrush m_brAttachedOutline;

protected:
    virtual void TrackConnectorPoints(const CZynPoint& point);

private:
    using Items = std::map<int, CZynDiagramVisualObject*>;

    Items& GetItems(int kind) { return kind == CZynDiagramItemId::Connector ? m_connectors : m_items; }
    const Items& GetItems(int kind) const { return kind == CZynDiagramItemId::Connector ? m_connectors : m_items; }
    void EndTrackingPoints(BOOL apply);
    void InvalidateAttached(const CZynDiagramConnectionPoint& point);
    BOOL CancelEdit();
    void CloseEdit(); // what is written is stored if it can be

    Items m_items;
    Items m_connectors;
    int m_nLastId = 0;
    struct Typing {
        CZynDiagramItemId item;
        int part = -1;
        InterruptedTyping text;
        CString first, stored;
        std::vector<CZynBaseVisualObject*> selection{}; // only to be compared
    };
    std::optional<Typing> m_interrupted;
    CZynDiagramVisualObject* m_pEdited = nullptr;
    std::optional<CString> m_first; // the edited text was stored in between: what Escape gives back
    CZynDiagramItemChange m_change;
    BOOL m_bTrackingPoint = FALSE;
    BOOL m_bUpdating = FALSE;
    BOOL m_bTellPlaced = FALSE;
};
