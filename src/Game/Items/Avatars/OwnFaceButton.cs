using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Items;

/// <summary>The player's own portrait. A press lets them choose another one.</summary>
public sealed class OwnFaceButton : Pressable
{
    private readonly Node m_Face;

    /// <param name="onRing">What decorates the ring around the portrait.</param>
    public OwnFaceButton(float size, Node onRing)
    {
        var user = UserManager.Instance.Information;
        Size = new Vector2(size);
        Add(m_Face = new Node
        {
            Content =
            {
                new Portrait(user.UserID, user.Avatar, size * 0.74f),
                new Image("ui/avatar_frame", size),
                onRing,
                new Image("ui/btn_round_blue", size * 0.25f)
                { Position = new Vector2(-0.33f, 0.3f) * size, Content = { new Image("icons/pencil", size * 0.13f) { Y = 3 } } },
            },
        });
    }

    protected override void OnPress() => PopupManager.Instance.Show<AvatarSelectorPopup>();
    protected override void OnMoved() => m_Face.Scale = new Vector2(1 - 0.025f * Down);
}
