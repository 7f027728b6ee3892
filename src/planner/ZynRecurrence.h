#pragma once
// The recurrence of one appointment, its master: a rule, and what the user changed in single occurrences.

#include "planner/ZynAppointmentProperty.h"
#include "planner/ZynPlannerTypes.h"

class CZynRecurrenceBaseRule;

class CZynRecurrence : public CObject
{
    DECLARE_SERIAL(CZynRecurrence)

public:
    // Of the occurrence that the rule has on a day.
    struct Exception {
        BOOL deleted = FALSE;
        COleDateTime start;
        COleDateTime finish;
        CZynAppointmentPropertyList properties; // those that differ from the master's
    };

    CZynRecurrence();
    ~CZynRecurrence() override;

    // Empties the array; the occurrences that it gets are the caller's. Times of the day count in both dates.
    virtual void Query(CZynAppointmentArray& appointments, const COleDateTime& from, const COleDateTime& to);
    virtual CZynAppointment* CreateOccurrence(const COleDateTime& date); // null: it was deleted

    void SetMaster(CZynAppointment* master) { m_pMaster = master; }
    CZynRecurrenceBaseRule* GetRule() const { return m_pRule.get(); }
    // Keeps a copy, which it answers, and forgets all exceptions.
    CZynRecurrenceBaseRule* SetRule(const CZynRecurrenceBaseRule* rule);
    void SetException(const COleDateTime& date, const CZynAppointmentPropertyList& properties, BOOL deleted);
    Exception* FindException(const COleDateTime& date) const;
    BOOL IsException(const COleDateTime& date) const { return FindException(date) != nullptr; }
    void RemoveAllExceptions();
    void Serialize(CArchive& archive) override;

private:
    Exception& FileException(const COleDateTime& date);

    CZynAppointment* m_pMaster = nullptr; // it owns this object
    std::unique_ptr<CZynRecurrenceBaseRule> m_pRule;
    std::map<double, std::unique_ptr<Exception>> m_Exceptions; // by the day where the rule has the occurrence
};
