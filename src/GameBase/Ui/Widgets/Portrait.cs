using System.Numerics;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Events;

namespace Quillfern.Game.Ui;

/// <summary>A player's portrait. It changes as soon as the game learns that the player has chosen another one.</summary>
public sealed class Portrait : Image
{
    private readonly long m_UserId;

    /// <param name="picture">The name of one of the game's portraits. If empty, the portrait depends on the player's id.</param>
    public Portrait(long userId, string picture, float size) : base(PlayerPictures.Of(userId, picture)) => (m_UserId, Size) = (userId, new Vector2(size));

    protected override void OnCreate() => Hear(UserEvents.OnAvatarChanged, Refresh);

    private void Refresh(long userId, string picture)
    {
        if (userId != m_UserId || PlayerPictures.Of(userId, picture) is var face && face == Picture) return;
        Picture = face;
        Scale = new Vector2(0.8f);
        this.TweenScale(1, 0.33f, Ease.OutBack);
    }
}
