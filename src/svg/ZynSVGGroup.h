#pragma once
// Elements that hold others, and the factory that makes them all.

#include <map>

#include "svg/ZynSVGBase.h"
#include "svg/ZynSVGStyle.h"

class CZynXmlNodeList;

class CZynSVGGroup : public CZynSVGBase
{
    DECLARE_DYNCREATE(CZynSVGGroup)

public:
    CZynSVGGroup() = default;
    // Definitions are not drawn where they stand; others refer to them.
    CZynSVGGroup(CZynSVGBase* parent, const CZynXmlElement& element, BOOL isDefinition = FALSE);

    int GetChildCount() const { return int(m_children.size()); }
    CZynSVGBase* GetChild(int index) const { return m_children[index].get(); }
    BOOL IsTextOnly() const { return m_isTextOnly; } // as PrepareLayout found it

    void CopyFrom(const CZynSVGBase& other) override;
    BOOL IsEqual(const CZynSVGBase& other) const override;
    CZynSVGBase* FindById(const CString& id) override;
    const CZynSVGStyle* FindStyle(const CString& selector) const override;
    void ApplyStyleSheet() override;
    void ResolveReferences() override;
    BOOL Draw(CZynGraphicsManager* manager) override;
    void PrepareLayout(CZynGraphicsManager* manager) override;
    CZynRect GetBoundingRect() const override;
    CZynRect GetPaintedRect(CZynGraphicsManager& manager) const override;
    void Recolor(CZynSVGRecoloring& recoloring) override;

    // Turns the usual chains of filter steps into drop shadows.
    static BOOL m_bFoldDropShadows;

protected:
    void ReadChildren(const CZynXmlElement& element);
    void RemoveAllChildren();
    // The rectangle around what a rectangle becomes under the manager's transform.
    static CZynRect ToDevice(const CZynGraphicsManager& manager, const CZynRect& rect);

private:
    std::unique_ptr<CZynSVGBase> CreateElement(const CString& tag, const CZynXmlElement& element);
    std::unique_ptr<CZynSVGBase> CreateUseCopy(const CZynXmlElement& element);
    void AppendChild(std::unique_ptr<CZynSVGBase> child);
    void Forget(const CZynSVGBase& child);
    void ReadStyleSheet(svg::Text text);
    void FoldDropShadows();
    void DrawChild(CZynGraphicsManager& manager, CZynSVGBase& child);
    BOOL DrawFiltered(CZynGraphicsManager& manager, CZynSVGBase& child);

    std::vector<std::unique_ptr<CZynSVGBase>> m_children;
    BOOL m_isDefinition = FALSE;
    BOOL m_isTextOnly = FALSE;

    // Kept by the root for the whole picture.
    std::map<CString, CZynSVGStyle> m_styleSheet;
    std::map<CString, CZynSVGBase*> m_ids;
    int m_copies = 0; // made for "use": such elements can copy each other without end
};
