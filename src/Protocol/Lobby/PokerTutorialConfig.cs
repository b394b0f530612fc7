using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Lobby;

/// <summary>A lesson that is taught at a table.</summary>
public sealed class PokerTutorialConfig : HttpRecord
{
    /// <summary>The number of the lesson, from 1 on.</summary>
    public int PokerTutorialId = -1;
    public string Name = "";
    public string NameLanguageKey = "";
    public string Desc1LanguageKey = "";
    public string Desc2LanguageKey = "";

    /// <summary>All cards in the order in which they are dealt, such as "Ks 8d".</summary>
    public string Deck = "";

    /// <summary>Whether the villagers' cards lie face up.</summary>
    public bool ShowCards;

    protected override void Fields(JsonKeys keys)
    {
        PokerTutorialId = keys.Int("pokerTutorialId", PokerTutorialId);
        Name = keys.Text("name", Name);
        NameLanguageKey = keys.Text("nameLanguageKey", NameLanguageKey);
        Desc1LanguageKey = keys.Text("desc1LanguageKey", Desc1LanguageKey);
        Desc2LanguageKey = keys.Text("desc2LanguageKey", Desc2LanguageKey);
        Deck = keys.Text("deck", Deck);
        ShowCards = keys.Bool("showCards", ShowCards);
    }
}
