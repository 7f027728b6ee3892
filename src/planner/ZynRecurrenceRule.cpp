#include "planner/ZynRecurrenceRule.h"

IMPLEMENT_SERIAL(CZynRecurrenceBaseRule, CObject, VERSIONABLE_SCHEMA | 1)

void CZynRecurrenceBaseRule::GetProperties(CZynAppointmentPropertyList& properties) const {}

void CZynRecurrenceBaseRule::SetProperties(const CZynAppointmentPropertyList& properties) {}

COleDateTime CZynRecurrenceBaseRule::GetOccurrenceFrom(const COleDateTime& date) const
{
    return {};
}

COleDateTime CZynRecurrenceBaseRule::GetNextDate(const COleDateTime& date) const
{
    return {};
}

CZynRecurrenceBaseRule* CZynRecurrenceBaseRule::Clone() const
{
    return {};
}

BOOL CZynRecurrenceBaseRule::IsEqual(const CZynRecurrenceBaseRule& other) const
{
    return {};
}

void CZynRecurrenceBaseRule::Serialize(CArchive& archive) {}

void CZynRecurrenceBaseRule::SetStartDate(const COleDateTime& date) {}

void CZynRecurrenceBaseRule::SetTime(const COleDateTimeSpan& start, const COleDateTimeSpan& finish) {}

void CZynRecurrenceBaseRule::SetLimitDate(const COleDateTime& date) {}

IMPLEMENT_DYNAMIC(CZynRecurrencePatternRule, CZynRecurrenceBaseRule)

COleDateTime CZynRecurrencePatternRule::GetOccurrenceFrom(const COleDateTime& date) const
{
    return {};
}

COleDateTime CZynRecurrencePatternRule::GetNextDate(const COleDateTime& date) const
{
    return {};
}

COleDateTime CZynRecurrencePatternRule::GetFrom(int day) const
{
    return {};
}

IMPLEMENT_SERIAL(CZynRecurrenceRuleDaily, CZynRecurrencePatternRule, VERSIONABLE_SCHEMA | 1)

void CZynRecurrenceRuleDaily::GetProperties(CZynAppointmentPropertyList& properties) const {}

void CZynRecurrenceRuleDaily::SetProperties(const CZynAppointmentPropertyList& properties) {}

void CZynRecurrenceRuleDaily::CorrectStartDate() {}

void CZynRecurrenceRuleDaily::Serialize(CArchive& archive) {}

int CZynRecurrenceRuleDaily::GetDayAt(int index) const
{
    return {};
}

int CZynRecurrenceRuleDaily::GetIndexFrom(int day) const
{
    return {};
}

IMPLEMENT_SERIAL(CZynRecurrenceRuleWeekly, CZynRecurrencePatternRule, VERSIONABLE_SCHEMA | 1)

void CZynRecurrenceRuleWeekly::GetProperties(CZynAppointmentPropertyList& properties) const {}

void CZynRecurrenceRuleWeekly::SetProperties(const CZynAppointmentPropertyList& properties) {}

void CZynRecurrenceRuleWeekly::CorrectStartDate() {}

void CZynRecurrenceRuleWeekly::Serialize(CArchive& archive) {}

void CZynRecurrenceRuleWeekly::SetDays(int days) {}

int CZynRecurrenceRuleWeekly::GetDayAt(int index) const
{
    return {};
}

int CZynRecurrenceRuleWeekly::GetIndexFrom(int day) const
{
    return {};
}

int CZynMonthDay::Find(int month, int year, int ordinal, int kind)
{
    return {};
}

IMPLEMENT_SERIAL(CZynRecurrenceRuleMonthly, CZynRecurrencePatternRule, VERSIONABLE_SCHEMA | 1)

void CZynRecurrenceRuleMonthly::GetProperties(CZynAppointmentPropertyList& properties) const {}

void CZynRecurrenceRuleMonthly::SetProperties(const CZynAppointmentPropertyList& properties) {}

void CZynRecurrenceRuleMonthly::CorrectStartDate() {}

void CZynRecurrenceRuleMonthly::Serialize(CArchive& archive) {}

int CZynRecurrenceRuleMonthly::GetDayInMonth(int month, int year) const
{
    return {};
}

int CZynRecurrenceRuleMonthly::GetDayAt(int index) const
{
    return {};
}

int CZynRecurrenceRuleMonthly::GetIndexFrom(int day) const
{
    return {};
}

IMPLEMENT_SERIAL(CZynRecurrenceRuleYearly, CZynRecurrencePatternRule, VERSIONABLE_SCHEMA | 1)

void CZynRecurrenceRuleYearly::GetProperties(CZynAppointmentPropertyList& properties) const {}

void CZynRecurrenceRuleYearly::SetProperties(const CZynAppointmentPropertyList& properties) {}

void CZynRecurrenceRuleYearly::CorrectStartDate() {}

void CZynRecurrenceRuleYearly::Serialize(CArchive& archive) {}

int CZynRecurrenceRuleYearly::GetDayInMonth(int year) const
{
    return {};
}

int CZynRecurrenceRuleYearly::GetDayAt(int index) const
{
    return {};
}

int CZynRecurrenceRuleYearly::GetIndexFrom(int day) const
{
    return {};
}

CZynRecurrenceRuleRegistrator& CZynRecurrenceRuleRegistrator::GetInstance()
{
    static CZynRecurrenceRuleRegistrator value;
    return value;
}

int CZynRecurrenceRuleRegistrator::RegisterRule(CRuntimeClass* ruleClass)
{
    return {};
}

CZynRecurrenceBaseRule* CZynRecurrenceRuleRegistrator::CreateRule(int id) const
{
    return {};
}

CZynRecurrenceRuleRegistrator::CZynRecurrenceRuleRegistrator() {}
