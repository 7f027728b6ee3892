/*
 * Describes a stroke by its caps, joins, miter limit and dashes. The simple setters share Change,
 * which calls Destroy only if the value differs, so setting the same value again costs nothing.
 */
#pragma once
// How lines are drawn: their ends, corners and dashes.

#include "graphics/ZynGraphicsResource.h"

// These three enums follow the order of Direct2D's own, and SerializeData stores the bare numbers.
// Renumbering them would change how saved styles are read.
enum ZynCap { ZynCapFlat, ZynCapSquare, ZynCapRound, ZynCapTriangle };
enum ZynJoin { ZynJoinMiter, ZynJoinBevel, ZynJoinRound, ZynJoinMiterOrBevel };
enum ZynDash { ZynDashSolid, ZynDashDash, ZynDashDot, ZynDashDashDot, ZynDashDashDotDot, ZynDashCustom };

class CZynStrokeStyle : public CZynGraphicsResource
{
public:
    CZynStrokeStyle(int startCap = ZynCapFlat, int endCap = ZynCapFlat, int dashCap = ZynCapFlat,
                    int lineJoin = ZynJoinMiter, float miterLimit = 10, int dashStyle = ZynDashSolid,
                    float dashOffset = 0);
    CZynStrokeStyle(const CZynStrokeStyle& other);
    CZynStrokeStyle& operator=(const CZynStrokeStyle& other);

    void SetStartCap(int cap) { Change(m_startCap, cap); }
    void SetEndCap(int cap) { Change(m_endCap, cap); }
    void SetDashCap(int cap) { Change(m_dashCap, cap); }
    void SetLineJoin(int join) { Change(m_lineJoin, join); }
    void SetMiterLimit(float limit) { Change(m_miterLimit, limit); }
    void SetDashOffset(float offset) { Change(m_dashOffset, offset); }
    // Leaving out the offset sets it back to 0.
    void SetDashStyle(int style, float offset = 0);
    // Also switches the dash style to ZynDashCustom; the offset stays.
    void SetCustomDashes(const std::vector<float>& dashes); // dash, gap, dash... in line widths

    int GetStartCap() const { return m_startCap; }
    int GetEndCap() const { return m_endCap; }
    int GetDashCap() const { return m_dashCap; }
    int GetLineJoin() const { return m_lineJoin; }
    float GetMiterLimit() const { return m_miterLimit; }
    int GetDashStyle() const { return m_dashStyle; }
    float GetDashOffset() const { return m_dashOffset; }
    // Refers to the member itself, so a later change of the dashes shows through it.
    const std::vector<float>& GetCustomDashes() const { return m_dashes; }

    BOOL IsEqual(const CZynStrokeStyle& other) const;
    void CopyFrom(const CZynStrokeStyle& other);
    void SerializeData(CArchive& archive) override;

private:
    template <class Value>
    void Change(Value& member, Value value)
    {
        // An equal value keeps what was made from the style.
        if (member == value)
            return;
        Destroy();
        member = value;
    }

    int m_startCap;
    int m_endCap;
    int m_dashCap;
    int m_lineJoin;
    float m_miterLimit;
    int m_dashStyle;
    float m_dashOffset;
    // Changed by SetCustomDashes, by copying and by reading; choosing another dash style leaves
    // the list in place.
    std::vector<float> m_dashes;
};

// TRUE for what a line looks like without any style.
BOOL IsDefaultStrokeStyle(const CZynStrokeStyle& style);
