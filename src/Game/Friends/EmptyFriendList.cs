using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Friends;

/// <summary>Shown to players without friends. Pembrik, the robin, suggests a villager who accepts every request.</summary>
internal sealed class EmptyFriendList : Frame
{
    /// <param name="write">Called with the villager's friend code.</param>
    public EmptyFriendList(Action<string> write) : base("ui/frame_well")
    {
        var (name, code) = FriendsManager.Instance.Neighbour;
        Add(
            new Mascot("robin", new Vector2(240, 375)) { Y = -30, Scale = new Vector2(0.66f) },
            new Label(Text.Key("FRIENDS_EMPTY"), TextLook.DarkBold, 36) { Y = -76, MaxWidth = 760 });
        // Some servers have no such villager.
        if (code.Length == 0) return;
        Add(
            new Label(Text.Key("FRIENDS_EMPTY_HINT", ("NAME", name)), TextLook.Faint, 26) { Y = -142, Size = new Vector2(760, 100), Wraps = true },
            new Button("ui/btn_naked_small", code, () => write(code), 30) { Name = "NeighbourCode", Size = new Vector2(260, 76), Y = -228 });
    }
}
