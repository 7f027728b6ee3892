#pragma once
// What is drawn into such a layer appears as a bitmap operation makes it: blurred, coloured, moved.

#include "drawing/ZynBitmapOperation.h"
#include "graphics/ZynGraphicsManager.h"

class CZynOperationLayer : public CZynEffectLayer
{
public:
    explicit CZynOperationLayer(std::unique_ptr<CZynBitmapOperation> operation) : m_operation(std::move(operation))
    {
        m_rect = m_operation->rcResult;
        m_offset = CZynPoint() - m_operation->ptOffset;
    }
    void SetTransform(const CZynMatrix& transform) override { m_operation->Transform(transform); }
    HBITMAP CreateEffectBitmap(HBITMAP drawn, BOOL isDirect2D) override
    {
        return m_operation->Process(drawn, isDirect2D);
    }

private:
    std::unique_ptr<CZynBitmapOperation> m_operation;
};
