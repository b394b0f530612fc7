using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Friends;

/// <summary>The player's own door with their friend code, and a field for the code of somebody else.</summary>
internal sealed class OwnDoor : Frame
{
    private const string DRAFT = "friendCode";
    private const int MOST_LETTERS = 16;

    private readonly FriendCode m_Plate;
    private readonly TextField m_Code;
    private readonly Button m_Add;

    public OwnDoor() : base("ui/frame_sheet")
    {
        Size = new Vector2(408, 732);
        m_Plate = new FriendCode(27) { Y = 117, MaxWidth = 136, Smallest = 18 };
        m_Code = new TextField(Text.Key("FRIENDS_CODE_HINT"), Tidy)
        {
            Name = "CodeField",
            Size = new Vector2(344, 76),
            Y = -198,
            Limit = MOST_LETTERS,
            Takes = static letter => char.IsAsciiLetterOrDigit((char)Math.Min(letter.Value, char.MaxValue)),
        };
        m_Code.Submitted += _ => m_Add?.Press();
        m_Add = new Button("ui/btn_orange", Text.Key("ADD_FRIEND"), AddFriend, 38)
        { Name = "AddFriendButton", Size = new Vector2(344, 96), Y = -298, Interactable = false };
        Add(
            new Image("people/door", 368) { Y = 160 },
            m_Plate,
            new Label(Text.Key("YOUR_FRIEND_CODE"), TextLook.DarkBold, 28) { Pivot = Anchors.Left, Position = new Vector2(-172, -50), MaxWidth = 254 },
            new Label(Text.Key("SHARE_FRIEND_CODE"), TextLook.Faint, 22)
            {
                Wraps = true,
                PrefersOneLine = true,
                LineHeight = 1.05f,
                Pivot = Anchors.Left,
                Align = Anchors.TopLeft,
                Position = new Vector2(-172, -101),
                Size = new Vector2(254, 74),
            },
            new RoundButton("ui/btn_round_blue", "icons/copy", m_Plate.Copy, 88) { Name = "CopyCodeButton", Position = new Vector2(140, -80) },
            new Shade("#B8935F70") { Size = new Vector2(344, 2), Y = -140 },
            m_Code,
            m_Add);
        Drafts.Instance.Attach(DRAFT, m_Code);
    }

    public void Write(string code) => m_Code.Value = code;

    private void Tidy(string written)
    {
        m_Code.Value = written.ToLowerInvariant();
        m_Add.Interactable = written.Length > 0;
    }

    private async Task AddFriend()
    {
        var code = m_Code.Value;
        if (!await FriendsManager.Instance.SendFriendRequest(code)) return;
        Drafts.Instance.End(DRAFT, code);
        if (!IsDestroyed && m_Code.Value == code) m_Code.Value = "";
    }
}
