using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Boardwalk;

/// <summary>Moves the player's board to another place. Everything on it stays as it is.</summary>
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
