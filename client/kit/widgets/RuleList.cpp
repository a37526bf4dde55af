/*
 * Lays out numbered rows in the box of mcSizer_rules. Each row is written once, then all are set
 * in smaller and smaller sizes until their heights leave enough for the gaps, and at last they are
 * placed from the top down. Writing comes first because it finds the direction, on which the shift
 * in setTextSize depends.
 */
#include "client/kit/widgets/RuleList.h"

#include <numeric>

/// A sentence and its number.
class RuleRow final : public KrClip {
public:
    /// Answers whether it begins on the right, as in Arabic, where the number stands then.
    bool write(size_t number, std::string_view rule, double width) {
        updateTextAndFormat(mcNumber.child("txtNumber"), std::to_string(number));
        txtRule.setWidth(width - txtRule.x());
        updateTextAndFormat(txtRule, rule);
        if (txtRule.characterBounds(0).x < txtRule.width() / 2) return false;
        // Mirrors the number, so with a width of 300 it goes from 10 to 290, and the text moves
        // left into the margin that this frees.
        mcNumber.setX(width - mcNumber.x());
        _shift = -txtRule.x();
        return true;
    }

    /// Answers how high it is then.
    double setTextSize(double size) {
        updateTextAndFormat(txtRule, std::string(txtRule.text()), size);
        txtRule.setHeight(txtRule.textHeight() + 4);
        placeRows(txtRule, 0);
        txtRule.moveBy(_shift, 0);
        mcNumber.setY(txtRule.rowHeight(0) / 2);
        return txtRule.textHeight();
    }

private:
    Clip& mcNumber = child("mcNumber");
    TextField& txtRule = child("txtRule");
    double _shift = 0;
};

namespace {
const std::tuple<ClipClass<RuleList>, ClipClass<RuleRow>> RULE_CLASSES;
constexpr double LARGEST_SIZE = 18, SMALLEST_SIZE = 8, LEAST_GAP = 3, MOST_GAP = 18;
}

void RuleList::show(std::string_view title, const std::vector<std::string>& rules) {
    updateTextInBox(txtTitle, title);
    mcRules.removeChildren();
    std::vector<Ref<RuleRow>> rows;
    for (const std::string& rule : rules) {
        rows.push_back(make<RuleRow>());
        if (rows.back()->write(rows.size(), rule, mcSizer_rules.width()))
            txtTitle.setX(mcSizer_rules.x() + mcSizer_rules.width() - txtTitle.textWidth() - 4);
        mcRules.addChild(rows.back());
    }
    const double gaps = double(rows.size()) - 1;
    std::vector<double> heights(rows.size());
    double free = 0;
    // A trial sets the rows for real, so they keep the size at which the loop ends, 8 if none
    // leaves 3 for each gap.
    for (double size = LARGEST_SIZE; size >= SMALLEST_SIZE; --size) {
        std::ranges::transform(rows, heights.begin(), [&](const auto& row) { return row->setTextSize(size); });
        free = mcSizer_rules.height() - std::accumulate(heights.begin(), heights.end(), 0.0);
        if (free >= LEAST_GAP * gaps) break;
    }
    double y = mcSizer_rules.y();
    // Three rows with 50 free have two gaps of 25, cut to 18. For a single row the division by 0
    // gaps only touches a y that is no longer used.
    for (size_t i = 0; i < rows.size(); ++i) {
        rows[i]->setPosition(mcSizer_rules.x(), y);
        y += heights[i] + std::min(free / gaps, MOST_GAP);
    }
}
