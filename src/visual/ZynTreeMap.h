#pragma once
// Weighted items as nested rectangles, each as large as its value. A click is posted to the window's owner
// (ZYLM_ON_CLICK_TREEMAP_NODE: the object's id, the node).

#include "visual/ZynTreeMapNodes.h"
#include "visual/ZynVisualCtrl.h"

class CZynTreeMap : public CZynBaseVisualObject
{
    DECLARE_DYNCREATE(CZynTreeMap)

public:
    enum LayoutType { LayoutSliceAndDice, LayoutBisection }; // strips, across at every second level; or halves

    explicit CZynTreeMap(CZynVisualContainer* container = nullptr);
    ~CZynTreeMap() override;

    void AddGroup(CZynTreeMapGroup* group) { m_root.AddSubNode(group); } // the map's from now on
    void RemoveAll() { m_root.RemoveAll(); }
    void OnNodesChanged();
    CZynTreeMapGroup& GetRoot() { return m_root; } // never drawn itself
    void SetLayoutType(int type);
    int GetLayoutType() const { return m_nLayoutType; }
    void SetGroupMargins(const CZynSize& margins);
    CZynBaseTreeMapNode* GetNodeAt(const CZynPoint& point); // a group by its caption; null: none
    virtual void OnClickNode(CZynBaseTreeMapNode* node);

    void CopyFrom(const CZynBaseVisualObject& other) override;
    void OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes) override;
    void OnAfterSetRect(const CZynRect& previous) override { m_root.SetRect(m_rect); }
    void SetScaleRatio(const CZynSize& previous) override;
    void OnChangeDPI(UINT dpi) override;
    BOOL OnMouseDown(int button, const CZynPoint& point) override;
    void OnMouseUp(int button, const CZynPoint& point) override;
    void OnCancelMode() override { m_pPressed = nullptr; } // it doesn't hold the mouse
    void OnMouseLeave() override { m_pPressed = nullptr; }
    BOOL GetToolTip(const CZynPoint& point, CString& text, CString& description) override;

private:
    CZynTreeMapGroup m_root;
    int m_nLayoutType = LayoutBisection;
    const CZynBaseTreeMapNode* m_pPressed = nullptr; // only compared
};

class CZynTreeMapCtrl : public CZynVisualCtrl
{
    DECLARE_DYNCREATE(CZynTreeMapCtrl)

public:
    CZynTreeMap* GetTreeMap() { return static_cast<CZynTreeMap*>(GetHostedObject()); }

protected:
    CZynBaseVisualObject* CreateHostedObject() override { return new CZynTreeMap; }
};
