#pragma once

/// A film, and for that a prize from the cat in the bag. The tab and the draw's window both offer it.
namespace LuckyDraw {

/// False when no draw is left or no film is ready; the player is told which. The prize is given after the
/// film, whatever has become of the windows by then.
bool Request();

}  // namespace LuckyDraw
