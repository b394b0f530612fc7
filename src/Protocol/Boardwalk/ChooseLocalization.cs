using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Boardwalk;

/// <summary>Chooses another place for the player's board. Houses and the player's position stay as they are.</summary>
public sealed class ChooseLocalization : HttpRequest<LocalizationChosen>
{
    public int LocalizationID;
    public int LanguageID;

    public override string Path => "boardwalk/choose-localisation";

    protected override void Fields(JsonKeys keys) =>
        (LocalizationID, LanguageID) = (keys.Int("localisationId", LocalizationID), keys.Int("languageId", LanguageID));
}

public sealed class LocalizationChosen : HttpResult
{
    public bool Success;

    public override string Name => "BoardwalkChooseLocalisation";

    protected override void Fields(JsonKeys keys) => Success = keys.Bool("success", Success);
}
