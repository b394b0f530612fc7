using Quillfern.Engine;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Core.Player;

/// <summary>A page of a player's profile.</summary>
/// <param name="Build">Creates the page each time the player opens it.</param>
public sealed record ProfilePage(Text Name, Func<Node> Build);
