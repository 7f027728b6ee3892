#pragma once
// On which days a recurring appointment occurs, and at which times of the day.
//
// Days are dates at midnight; the date 0 stands for none. Weekdays of rules count from Monday.

#include "platform/platform.h"

class CZynAppointmentPropertyList;

class CZynRecurrenceBaseRule : public CObject
{
    DECLARE_SERIAL(CZynRecurrenceBaseRule)

public:
    enum { NoLimit, AfterCount, UntilDate };

    virtual void GetProperties(CZynAppointmentPropertyList& properties) const;
    virtual void SetProperties(const CZynAppointmentPropertyList& properties);
    virtual void CorrectStartDate() {} // moves it onto the first day that fits the pattern
    virtual COleDateTime GetOccurrenceFrom(const COleDateTime& date) const; // the first on the day or later
    virtual COleDateTime GetNextDate(const COleDateTime& date) const;       // after a day on which it occurs
    virtual CZynRecurrenceBaseRule* Clone() const;                          // the caller's
    virtual BOOL IsEqual(const CZynRecurrenceBaseRule& other) const;
    virtual BOOL IsNotEqual(const CZynRecurrenceBaseRule& other) const { return !IsEqual(other); }
    void Serialize(CArchive& archive) override;

    const COleDateTime& GetStartDate() const { return m_dtStart; }
    const COleDateTimeSpan& GetStartTime() const { return m_spanStart; }   // of the day
    const COleDateTimeSpan& GetFinishTime() const { return m_spanFinish; } // after the day's midnight, beyond it too
    int GetLimitType() const { return m_nLimitType; }
    int GetLimitCount() const { return m_nLimitCount; }
    const COleDateTime& GetLimitDate() const { return m_dtLimit; }
    int GetID() const { return m_nID; }

    void SetStartDate(const COleDateTime& date);
    void SetTime(const COleDateTimeSpan& start, const COleDateTimeSpan& finish); // 0 and whole days: an all-day series
    void SetLimitType(int type) { m_nLimitType = type; }
    void SetLimitCount(int count) { m_nLimitCount = count; }
    void SetLimitDate(const COleDateTime& date);
    void SetID(int id) { m_nID = id; }

private:
    COleDateTime m_dtStart;
    COleDateTimeSpan m_spanStart;
    COleDateTimeSpan m_spanFinish;
    int m_nLimitType = NoLimit;
    COleDateTime m_dtLimit;
    int m_nLimitCount = 10;
    int m_nID = 0;
};

// A rule whose occurrences can be counted: it finds any of them without walking there from the first.
class CZynRecurrencePatternRule : public CZynRecurrenceBaseRule
{
    DECLARE_DYNAMIC(CZynRecurrencePatternRule)

public:
    COleDateTime GetOccurrenceFrom(const COleDateTime& date) const override;
    COleDateTime GetNextDate(const COleDateTime& date) const override;

protected:
    // Days are whole numbers of COleDateTime, occurrences count from 0. The limit is not asked.
    virtual int GetDayAt(int index) const = 0;
    virtual int GetIndexFrom(int day) const = 0; // of the first occurrence on the day or later
    int GetStartDay() const { return int(GetStartDate().m_dt); }

private:
    COleDateTime GetFrom(int day) const;
};

class CZynRecurrenceRuleDaily : public CZynRecurrencePatternRule
{
    DECLARE_SERIAL(CZynRecurrenceRuleDaily)

public:
    enum { EveryNDays, Weekdays };

    void GetProperties(CZynAppointmentPropertyList& properties) const override;
    void SetProperties(const CZynAppointmentPropertyList& properties) override;
    void CorrectStartDate() override;
    void Serialize(CArchive& archive) override;

    int GetType() const { return m_nType; }
    int GetInterval() const { return m_nInterval; }
    void SetType(int type) { m_nType = type; }
    void SetInterval(int days) { m_nInterval = std::max(days, 1); }

protected:
    int GetDayAt(int index) const override;
    int GetIndexFrom(int day) const override;

private:
    int m_nType = EveryNDays;
    int m_nInterval = 1;
};

class CZynRecurrenceRuleWeekly : public CZynRecurrencePatternRule
{
    DECLARE_SERIAL(CZynRecurrenceRuleWeekly)

public:
    enum { Monday = 1, Tuesday = 2, Wednesday = 4, Thursday = 8, Friday = 16, Saturday = 32, Sunday = 64 };

    void GetProperties(CZynAppointmentPropertyList& properties) const override;
    void SetProperties(const CZynAppointmentPropertyList& properties) override;
    void CorrectStartDate() override;
    void Serialize(CArchive& archive) override;

    int GetInterval() const { return m_nInterval; }
    int GetDays() const { return m_nDays; }
    void SetInterval(int weeks) { m_nInterval = std::max(weeks, 1); }
    void SetDays(int days); // nothing for no day at all

protected:
    int GetDayAt(int index) const override;
    int GetIndexFrom(int day) const override;

private:
    int m_nInterval = 1;
    int m_nDays = Monday;
};

// What monthly and yearly rules share: a day by its number, or "the last Friday".
struct CZynMonthDay {
    enum Ordinal { First, Second, Third, Fourth, Last };
    enum Kind { Day, Weekday, WeekendDay, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday, Sunday };

    static int Find(int month, int year, int ordinal, int kind); // the day of the month
};

class CZynRecurrenceRuleMonthly : public CZynRecurrencePatternRule
{
    DECLARE_SERIAL(CZynRecurrenceRuleMonthly)

public:
    enum { DayNumber, OrdinalDay };

    void GetProperties(CZynAppointmentPropertyList& properties) const override;
    void SetProperties(const CZynAppointmentPropertyList& properties) override;
    void CorrectStartDate() override;
    void Serialize(CArchive& archive) override;

    int GetMode() const { return m_nMode; }
    int GetDay() const { return m_nDay; }
    int GetDayInterval() const { return m_nDayInterval; }
    int GetOrdinal() const { return m_nOrdinal; }
    int GetDayKind() const { return m_nDayKind; }
    int GetOrdinalInterval() const { return m_nOrdinalInterval; }
    void SetMode(int mode) { m_nMode = mode; }
    void SetDay(int day) { m_nDay = std::clamp(day, 1, 31); }
    void SetDayInterval(int months) { m_nDayInterval = std::max(months, 1); }
    void SetOrdinal(int ordinal) { m_nOrdinal = std::clamp<int>(ordinal, CZynMonthDay::First, CZynMonthDay::Last); }
    void SetDayKind(int kind) { m_nDayKind = std::clamp<int>(kind, CZynMonthDay::Day, CZynMonthDay::Sunday); }
    void SetOrdinalInterval(int months) { m_nOrdinalInterval = std::max(months, 1); }

    int GetDayInMonth(int month, int year) const; // cut to the month's length

protected:
    int GetDayAt(int index) const override;
    int GetIndexFrom(int day) const override;

private:
    int GetFirstMonth() const; // counted from the year 0
    int GetInterval() const { return m_nMode == DayNumber ? m_nDayInterval : m_nOrdinalInterval; }

    int m_nMode = DayNumber;
    int m_nDay = 1;
    int m_nDayInterval = 1;
    int m_nOrdinal = CZynMonthDay::First;
    int m_nDayKind = CZynMonthDay::Day;
    int m_nOrdinalInterval = 1;
};

class CZynRecurrenceRuleYearly : public CZynRecurrencePatternRule
{
    DECLARE_SERIAL(CZynRecurrenceRuleYearly)

public:
    enum { Date, OrdinalDay };

    void GetProperties(CZynAppointmentPropertyList& properties) const override;
    void SetProperties(const CZynAppointmentPropertyList& properties) override;
    void CorrectStartDate() override;
    void Serialize(CArchive& archive) override;

    int GetMode() const { return m_nMode; }
    int GetDateMonth() const { return m_nDateMonth; }
    int GetDay() const { return m_nDay; }
    int GetOrdinal() const { return m_nOrdinal; }
    int GetDayKind() const { return m_nDayKind; }
    int GetOrdinalMonth() const { return m_nOrdinalMonth; }
    void SetMode(int mode) { m_nMode = mode; }
    void SetDateMonth(int month) { m_nDateMonth = std::clamp(month, 1, 12); }
    void SetDay(int day) { m_nDay = std::clamp(day, 1, 31); }
    void SetOrdinal(int ordinal) { m_nOrdinal = std::clamp<int>(ordinal, CZynMonthDay::First, CZynMonthDay::Last); }
    void SetDayKind(int kind) { m_nDayKind = std::clamp<int>(kind, CZynMonthDay::Day, CZynMonthDay::Sunday); }
    void SetOrdinalMonth(int month) { m_nOrdinalMonth = std::clamp(month, 1, 12); }

    int GetMonth() const { return m_nMode == Date ? m_nDateMonth : m_nOrdinalMonth; }
    int GetDayInMonth(int year) const; // cut to the month's length

protected:
    int GetDayAt(int index) const override;
    int GetIndexFrom(int day) const override;

private:
    int GetFirstYear() const;
    int m_nMode = Date;
    int m_nDateMonth = 1;
    int m_nDay = 1;
    int m_nOrdinal = CZynMonthDay::First;
    int m_nDayKind = CZynMonthDay::Day;
    int m_nOrdinalMonth = 1;
};

// The classes of rules by their numbers: 1 daily, 2 weekly, 3 monthly, 4 yearly, then what the application adds.
class CZynRecurrenceRuleRegistrator : public CObject
{
public:
    static CZynRecurrenceRuleRegistrator& GetInstance();

    int RegisterRule(CRuntimeClass* ruleClass);         // its number; 0: it is no rule
    CZynRecurrenceBaseRule* CreateRule(int id) const;   // the caller's; null for an unknown number
    int FindRule(const CRuntimeClass* ruleClass) const; // the number of its class, or of the one that it is made from

private:
    CZynRecurrenceRuleRegistrator();

    std::vector<CRuntimeClass*> m_Classes;
};
