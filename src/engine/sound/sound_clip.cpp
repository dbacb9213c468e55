#include "engine/sound/sound_clip.h"

#include <stdexcept>

#include "engine/sound/music_text.h"
#include "engine/sound/sound_text.h"

namespace engine {

std::shared_ptr<SoundClip> AssetKind<SoundClip>::Read(const AssetFile& file) {
    if (!file.path.ends_with(".xml"))
        return std::make_shared<SoundClip>(SoundClip{{DecodeRecording(file.Read())}});
    const auto root = AssetKind<XmlNode>::Read(file);
    if (root->name == "Music") {
        MusicText text;
        ReadRecord(*root, file.path, text);
        return std::make_shared<SoundClip>(Render(text));
    }
    if (root->name != "Sound") throw std::runtime_error("its root is neither <Sound> nor <Music>");
    SoundText text;
    ReadRecord(*root, file.path, text);
    return std::make_shared<SoundClip>(Render(text));
}

}  // namespace engine
