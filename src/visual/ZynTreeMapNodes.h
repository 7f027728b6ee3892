#pragma once
// What a tree map shows: groups, and leaves whose areas stand for their values.

#include <vector>

#include "graphics/ZynGraphicsManager.h"

class CZynTreeMap;
class CZynTreeMapGroup;

class CZynBaseTreeMapNode : public CObject
{
    DECLARE_DYNAMIC(CZynBaseTreeMapNode)

public:
    ~CZynBaseTreeMapNode() override;

    virtual void OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, const CZynBrush& line) = 0;
    virtual void RecalcLayout(CZynGraphicsManager* manager) {}
    virtual void SetScaleRatio(double ratio) {}
    virtual void OnChangeDPI(double factor, double ratio) {} // the ratio is that of the zoom
    virtual void SetRect(const CZynRect& rect) { m_rect = rect; }
    virtual CZynBaseTreeMapNode* HitTest(const CZynPoint& point); // the deepest; null: none

    CZynTreeMapGroup* GetParent() const { return m_pParent; }
    double GetArea() const; // what the value counts: nothing below 0, and nothing that is no number

    double m_dblValue = 0; // of a group what its children count
    CString m_strLabel;
    int m_nUserValue = 0;
    CZynRect m_rect;
    CZynBrush m_brFill;

protected:
    // Where the format neither clips nor trims, a text that doesn't fit is left out.
    void DrawLabel(CZynGraphicsManager* manager, const CZynRect& rect, const CZynBrush& brush,
                   const CZynTextFormat& format);

private:
    friend class CZynTreeMapGroup;

    CZynTreeMapGroup* m_pParent = nullptr;
    CZynSize m_labelSize; // 0 x 0: to be measured
};

class CZynTreeMapNode : public CZynBaseTreeMapNode
{
    DECLARE_DYNAMIC(CZynTreeMapNode)

public:
    CZynTreeMapNode(double value, LPCTSTR label);

    void OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, const CZynBrush& line) override;
};

class CZynTreeMapGroup : public CZynBaseTreeMapNode
{
    DECLARE_DYNAMIC(CZynTreeMapGroup)

public:
    CZynTreeMapGroup() = default;
    // Without a format the labels have the interface's own font.
    CZynTreeMapGroup(const CZynBrush& fill, LPCTSTR label, const CZynColor& labelColor = CZynColor(1, 1, 1),
                     const CZynTextFormat* format = nullptr, int userValue = 0);
    ~CZynTreeMapGroup() override;

    void AddSubNode(CZynBaseTreeMapNode* node); // the group's from now on
    void RemoveAll();
    const std::vector<CZynBaseTreeMapNode*>& GetNodes(); // the largest first
    void SetTextFormat(const CZynTextFormat* format);
    const CZynSize& GetMargins() const { return m_szMargins; }
    void SetMargins(const CZynSize& margins); // of the groups in it, too, that have none of their own
    const CZynRect& GetCaptionRect() const { return m_rectCaption; }

    void OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, const CZynBrush& line) override;
    void RecalcLayout(CZynGraphicsManager* manager) override;
    void SetScaleRatio(double ratio) override;
    void OnChangeDPI(double factor, double ratio) override;
    void SetRect(const CZynRect& rect) override;
    CZynBaseTreeMapNode* HitTest(const CZynPoint& point) override;

    CZynBrush m_brLabel;
    CZynBrush m_brCaption;
    CZynTextFormat m_labelFormat;
    BOOL m_bKeepColors = FALSE; // else children are coloured in shades of the group

private:
    friend class CZynTreeMap;
    using Nodes = std::vector<CZynBaseTreeMapNode*>;

    CZynTreeMap* GetTreeMap() const;
    void ChangeValue(double difference); // of the groups above, too
    void Arrange();
    void ForgetLabelSizes();
    void LayoutSlices(CZynGraphicsManager* manager, size_t first, size_t end, const CZynRect& rect, BOOL alongX);
    void LayoutBisection(CZynGraphicsManager* manager, size_t first, size_t end, const CZynRect& rect);
    double SumValues(size_t first, size_t end) const;

    Nodes m_nodes;
    size_t m_arranged = 0; // how many were there when the children were last put into their order
    BOOL m_bInOrder = TRUE;
    CZynRect m_rectCaption;
    CZynSize m_szMargins{-1, -1};      // (-1, -1): the parent's
    CZynTreeMap* m_pTreeMap = nullptr; // of the root
};
