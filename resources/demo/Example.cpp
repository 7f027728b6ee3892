/*
 * A small address book: people are kept by name and found by any
 * part of it. Click the top of a bracket at the left to fold what you have read.
 */
#include <algorithm>
#include <iostream>
#include <string>
#include <vector>

struct Person
{
    std::string name;
    std::string mail;
    int yearOfBirth = 0;
};

class AddressBook
{
public:
    // Keeps the book sorted, so that it can be printed as it is.
    void Add(const Person& person)
    {
        auto place = std::lower_bound(people.begin(), people.end(), person,
                                      [](const Person& a, const Person& b) { return a.name < b.name; });
        people.insert(place, person);
    }

    const Person* Find(const std::string& part) const
    {
        for (const Person& person : people) {
            if (person.name.find(part) != std::string::npos)
                return &person;
        }
        return nullptr; // nobody is called so
    }

    void Print(std::ostream& out) const
    {
        for (const Person& person : people)
            out << person.name << "\t<" << person.mail << ">\n";
    }

private:
    std::vector<Person> people;
};

int main()
{
    AddressBook book;
    book.Add({"Ada", "ada@example.org", 1815});
    book.Add({"Grace", "grace@example.org", 1906});
    book.Add({"Edsger", "edsger@example.org", 1930});
    book.Print(std::cout);

    // How streams work: https://en.cppreference.com/w/cpp/io (hold Ctrl and click)
    if (const Person* person = book.Find("Gra")) {
        std::cout << "Found \"" << person->name << "\", born in " << person->yearOfBirth << '\n';
    } else {
        std::cout << "Nobody found\n";
    }
    return 0;
}
