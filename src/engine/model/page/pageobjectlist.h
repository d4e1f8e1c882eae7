#pragma once

#include <vector>

class OvPageObject;

/// Objects in a row, owned by their pages. The sorts go by the edges that are seen, largest first.
class PageObjectList : public std::vector<OvPageObject*> {
public:
    using std::vector<OvPageObject*>::vector;

    static PageObjectList concat(const PageObjectList& first, const PageObjectList& second);
    void sortByLeftDesc();
    void sortByTopDesc();
    void sortByRightDesc();
    void sortByBottomDesc();
};
