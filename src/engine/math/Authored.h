#pragma once

namespace engine::detail {

/// How curves and gradients stand in content: a list of rows of numbers and of words.
struct Row {
    std::string word;              ///< empty for numbers
    std::vector<float> numbers;    ///< null reads as infinite
};
std::vector<Row> ReadRows(std::string_view json);
std::string WriteRows(const std::vector<Row>& rows);

}
