using System.Numerics;
using Quillfern.Engine.Motion;
using Quillfern.GameBase.Core.Events;

namespace Quillfern.GameBase.Ui;

/// <summary>A player's portrait. It changes as soon as the game learns that the player has chosen another one.</summary>
public sealed class Portrait : PlayerPicture
{
    private readonly long m_UserId;

    /// <param name="picture">
    /// The name of one of the game's portraits, or the address of a photo. If empty, the portrait depends on the player's id.
    /// </param>
    public Portrait(long userId, string picture, float size)
    {
        (m_UserId, Size) = (userId, new Vector2(size));
        Show(userId, picture);
    }

    protected override void OnCreate() => Hear(UserEvents.OnAvatarChanged, Refresh);

    private void Refresh(long userId, string picture)
    {
        if (userId != m_UserId || picture == Address) return;
        var before = Picture;
        Show(userId, picture);
        if (Picture == before) return;
        Scale = new Vector2(0.8f);
        this.TweenScale(1, 0.33f, Ease.OutBack);
    }
}
