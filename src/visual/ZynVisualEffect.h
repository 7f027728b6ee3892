#pragma once
// The shadow or glow of something that visual objects draw.

#include "graphics/ZynGraphicsManager.h"
#include "visual/ZynStateList.h"

struct CZynVisualEffectState {
    CZynColor color;
    double size = 0;
};

struct CZynVisualEffect {
    enum Type { None = 0, Shadow = 2, Glow = 3 }; // 1 is none either
    enum LayerKind { Automatic = 0, Colored = 2 };

    BOOL IsOn() const { return m_nType > 1; }
    BOOL IsVisible(const CZynGraphicsManager* manager) const;
    CZynVisualEffect GetForState(int state) const; // with the colour and the size of that state

    BOOL SetCurrentState(int state, int current, BOOL saveFirst);
    int AddState(int from) { return m_states.Add(from, GetLook()); }
    BOOL RemoveState(int state, int current) { return m_states.Remove(state, current); }
    void SaveState(int state) { m_states.Save(state, GetLook()); }
    void SetStatesCount(int count) { m_states.SetCount(count, GetLook()); }

    int m_nType = None;
    int m_nLayerKind = Automatic;
    CZynColor m_color;
    double m_dblSize = 0;
    CZynPoint m_ptOffset;
    BOOL m_bVertical = FALSE; // the shadow falls straight down
    CZynStateList<CZynVisualEffectState> m_states;

private:
    CZynVisualEffectState GetLook() const { return {m_color, m_dblSize}; }
};
