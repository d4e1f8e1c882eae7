/*
 * Keeps one total of points for each fault, from which come the score and a sorted text.
 */
#include "engine/templates/faults.h"

#include <algorithm>

namespace Ov::Template {

namespace {

constexpr double leastTold = 0.05;  // "0.0" would only be noise

}  // namespace

// Half a time of a weight of 40 adds 20; 0 or less leaves no entry.
void Faults::add(const Fault& fault, double times) {
    if (times <= 0) return;
    // Compares the pointers, not the letters, so a fault has to come from its shared constant.
    const auto known = std::ranges::find(m_found, fault.name, &Found::name);
    if (known == m_found.end()) {
        m_found.push_back({fault.name, times * fault.weight});
    } else {
        known->points += times * fault.weight;
    }
}

double Faults::sum() const {
    double sum = 0;
    for (const Found& each : m_found) sum += each.points;
    return sum;
}

wxString Faults::getText() const {
    std::vector<Found> found = m_found;
    std::ranges::stable_sort(found, std::greater(), &Found::points);
    wxString text;
    for (const Found& each : found) {
        // All further ones are smaller still.
        if (each.points < leastTold) break;
        text << (text.empty() ? "" : ", ") << each.name << wxString::Format(" %.1f", each.points);
    }
    return text;
}

}  // namespace Ov::Template
