#pragma once
// Anchors objects to their container: as it grows, each moves and grows by a share of that.

#include "dialogs/ZynControlsLayout.h"

class CZynBaseVisualObject;
class CZynVisualContainer;

class CZynVisualContainerLayout : public CZynStaticLayout
{
public:
    explicit CZynVisualContainerLayout(CZynVisualContainer* container);

    // FALSE: it is none of the container's, or known already. The percentages are those of the container's growth.
    BOOL AddObject(CZynBaseVisualObject* object, int moveType, int sizeType, const POINT* movePercent = nullptr,
                   const POINT* sizePercent = nullptr);
    void RemoveObject(CZynBaseVisualObject* object);
    void UpdateObject(CZynBaseVisualObject* object); // the user has put it elsewhere

    void AdjustLayout() override;
    void GetHostRect(CRect& rect) override;
    UINT GetOwnerDPI() const override;

protected:
    int CorrectItem(Item& item) override { return item.sizeType; }
    CRect GetItemWindowRect(HWND key) override;

private:
    CZynBaseVisualObject* ObjectOf(HWND key) const; // null: it has left the container

    CZynVisualContainer* m_pContainer;
};
