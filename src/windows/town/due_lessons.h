#pragma once

/// Which lessons begin when the hero comes home.
namespace DueLessons {

/// An older save game may know a hero who has been out through the gate without the first visit's lesson. It
/// is finished unplayed for him.
void CatchUp();
/// Not while a saved run waits.
void Start();

}  // namespace DueLessons
