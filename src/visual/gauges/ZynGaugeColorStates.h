/*
 * Lets a gauge add, remove, select and save sets of colours without knowing their type. The
 * template keeps the saved sets in its CZynStateList base and passes the colours in use along with
 * the calls that read or replace them.
 */
#pragma once
// The colours that a kind of gauge keeps for each colour theme of its container.

#include "visual/ZynStateList.h"

class CZynGaugeColorStates
{
public:
    virtual int GetCount() const = 0;
    virtual int AddState(int from) = 0;
    virtual BOOL RemoveState(int state, int current) = 0;
    virtual void SetStatesCount(int count) = 0;
    virtual BOOL SelectState(int state, int current, BOOL saveFirst) = 0;
    virtual void SaveState(int state) = 0;

protected:
    // Protected and not virtual: nobody can delete an object through this interface.
    ~CZynGaugeColorStates() = default;
};

// A member beside the colours in use: CZynGaugeColorStatesOf<Colors> m_colorStates{m_colors};
template <class Colors>
class CZynGaugeColorStatesOf final : public CZynGaugeColorStates, public CZynStateList<Colors>
{
public:
    // Only a reference is kept, so the colours must outlive this object. A copy would still refer
    // to the first gauge's colours, hence the deleted constructor.
    explicit CZynGaugeColorStatesOf(Colors& present) : m_present(present) {}
    CZynGaugeColorStatesOf(const CZynGaugeColorStatesOf&) = delete;

    int GetCount() const override { return int(this->looks.size()); }
    int AddState(int from) override { return this->Add(from, m_present); }
    BOOL RemoveState(int state, int current) override { return this->Remove(state, current); }
    void SetStatesCount(int count) override { this->SetCount(count, m_present); }
    BOOL SelectState(int state, int current, BOOL saveFirst) override
    {
        return this->Select(state, current, m_present, saveFirst);
    }
    void SaveState(int state) override { this->Save(state, m_present); }

private:
    Colors& m_present;
};
