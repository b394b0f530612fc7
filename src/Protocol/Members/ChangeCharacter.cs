using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Members;

/// <summary>Changes the player's name.</summary>
public sealed class ChangeCharacter : HttpRequest<CharacterChanged>
{
    public const int SHORTEST = 2;
    public const int LONGEST = 20;

    public string Nickname = "";

    public override string Path => "user/change-character";

    /// <summary>Whether the text has the form of a name. The server also refuses the names of villagers and of guests.</summary>
    public static bool CanBeName(string name) =>
        name.Length is >= SHORTEST and <= LONGEST && PlainText.Clean(name) == name && name.Any(char.IsLetterOrDigit) && PlainText.CanBeRead(name);

    protected override void Fields(JsonKeys keys)
    {
        Nickname = keys.Text("nickname", Nickname);
        keys.Text("gender", "");
    }
}

public sealed class CharacterChanged : HttpResult
{
    public bool NameAllowed;

    /// <summary>When the player can change their name again, in server seconds; 0 if they can do so now.</summary>
    public long NextNameChangeAllowed;

    public override string Name => "ChangeCharacter";

    protected override void Fields(JsonKeys keys)
    {
        NameAllowed = keys.Bool("nameAllowed", NameAllowed);
        NextNameChangeAllowed = keys.Long("nextNameChangeAllowed", NextNameChangeAllowed);
    }
}
